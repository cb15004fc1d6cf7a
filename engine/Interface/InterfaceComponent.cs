namespace Engine;

/// <summary>Base of components whose object has a <see cref="RectTransform"/>.</summary>
public abstract class InterfaceComponent : Component
{
    public RectTransform RectTransform => (RectTransform)Object.Transform;

    /// <summary>Sets a field, and queues a new layout if the value has changed.</summary>
    private protected void SetLayout<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        LayoutChanged();
    }

    /// <summary>Queues a new layout. Called when the component wants another size, or arranges its children differently.</summary>
    private protected void LayoutChanged()
    {
        if (IsLive) Layout.MarkChanged(RectTransform);
    }

    protected override void OnEnable() => Layout.MarkChanged(RectTransform);
    protected override void OnDisable() => Layout.MarkChanged(RectTransform);
}
