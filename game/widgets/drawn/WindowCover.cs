namespace FumbleStar;

/// <summary>Scales up a part of a screen until it covers the window, whatever the window's shape.</summary>
public sealed class WindowCover : InterfaceComponent
{
    /// <summary>Size of the central area that is drawn without gaps. This area has to cover the window.</summary>
    public Vector2 CentralAreaSize = new(1920, 1080);

    /// <summary>Anchor that stays in place while the part is scaled.</summary>
    public Vector2 FixedAnchor = Anchors.Center;

    protected override void OnEnable()
    {
        base.OnEnable();
        Fit();
    }

    protected override void OnFrame() => Fit();

    private void Fit()
    {
        if (GetComponentInParent<Canvas>() is not { RectTransform.Size: var window }) return;
        if (RectTransform.AnchorMin == RectTransform.AnchorMax) this.Pinned(FixedAnchor); // a stretched part keeps its own anchors
        Transform.LocalScale = new Vector3(MathF.Max(window.X / CentralAreaSize.X, window.Y / CentralAreaSize.Y));
    }
}
