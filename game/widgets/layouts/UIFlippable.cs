namespace Orvane.UI;

/// <summary>Mirrors the picture of its object about the middle of the rectangle.</summary>
public sealed class UIFlippable : Component
{
    private Graphic Picture => GetComponent<Graphic>()!;

    public bool horizontal { get => Picture.FlipX; set => Picture.FlipX = value; }
    public bool vertical { get => Picture.FlipY; set => Picture.FlipY = value; }
}
