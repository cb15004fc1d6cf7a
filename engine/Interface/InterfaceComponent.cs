namespace Engine;

/// <summary>A component of an interface element.</summary>
public abstract class InterfaceComponent : Component
{
    public RectTransform RectTransform => (RectTransform)Object.Transform;

    /// <summary>Stores a setting and says that the layout may look different now.</summary>
    private protected void SetLayout<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        LayoutChanged();
    }

    /// <summary>Says that this wants another size, or arranges differently.</summary>
    private protected void LayoutChanged()
    {
        if (Live) Layout.MarkChanged(RectTransform);
    }

    protected override void OnEnable() => Layout.MarkChanged(RectTransform);
    protected override void OnDisable() => Layout.MarkChanged(RectTransform);
}
