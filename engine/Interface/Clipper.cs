namespace Engine;

/// <summary>Shows its children only within its own bounds, and keeps pointers from what it hides.</summary>
public abstract class Clipper : InterfaceComponent
{
    /// <summary>Starts to clip everything that is added to the list from here on.</summary>
    internal abstract void Begin(DrawList list);

    protected override void OnEnable() => Canvas.FindFor(Transform)?.MarkOrderChanged();
    protected override void OnDisable() => Canvas.FindFor(Transform)?.MarkOrderChanged();
}

/// <summary>Cuts the children off at the rectangle's edges: what scroll views need, at next to no cost.</summary>
public sealed class RectMask : Clipper
{
    internal override void Begin(DrawList list) => list.BeginClip(RectTransform.ToWorld, RectTransform.Rect);
}

/// <summary>Cuts the children out along the shape of the image on the same object.</summary>
public sealed class Mask : Clipper
{
    private Image? image;

    internal override void Begin(DrawList list)
    {
        image = image.OrNull() ?? GetComponent<Image>();
        if (image?.Sprite is { } sprite) list.BeginClip(RectTransform.ToWorld, image.PictureArea, sprite);
        else list.BeginClip(RectTransform.ToWorld, RectTransform.Rect);
    }
}
