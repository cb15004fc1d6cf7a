namespace FumbleStar;

/// <summary>Lets a part of a screen reach over the whole window, whatever its shape: it grows until no edge is left bare.</summary>
public sealed class CoversWindow : InterfaceComponent
{
    /// <summary>So much of it, about its middle, is surely drawn.</summary>
    public Vector2 Drawn = new(1920, 1080);

    /// <summary>What stays in place while it grows.</summary>
    public Vector2 Hold = Anchors.Center;

    protected override void OnEnable()
    {
        base.OnEnable();
        Fit();
    }

    protected override void OnFrame() => Fit();

    private void Fit()
    {
        if (GetComponentInParent<Canvas>() is not { RectTransform.Size: var window }) return;
        if (RectTransform.AnchorMin == RectTransform.AnchorMax) this.Pinned(Hold); // one that fills the window would lose its size
        Transform.LocalScale = new Vector3(MathF.Max(window.X / Drawn.X, window.Y / Drawn.Y));
    }
}
