namespace Engine;

/// <summary>Shows only a part of its children. Pointers outside its rectangle don't reach them.</summary>
public abstract class Clipper : InterfaceComponent
{
    /// <summary>True if the middle of an element is clipped, for example because the element is scrolled out of its list.</summary>
    /// <param name="except">Clippers that also contain this object are ignored; null for none.</param>
    public static bool Hides(RectTransform element, Transform? except = null)
    {
        var middle = element.WorldBounds().Center;
        for (var above = element.Parent; above is not null; above = above.Parent)
        {
            if (above.Object.GetComponent<Clipper>() is not { } clipper || except?.IsWithin(above) == true) continue;
            if (!clipper.RectTransform.WorldBounds().Contains(middle)) return true;
        }
        return false;
    }

    /// <summary>Makes the draw list clip everything that is added to it from now on.</summary>
    internal abstract void Begin(DrawList list);

    protected override void OnEnable() => Canvas.FindFor(Transform)?.MarkOrderChanged();
    protected override void OnDisable() => Canvas.FindFor(Transform)?.MarkOrderChanged();
}

/// <summary>Clips its children to its rectangle, as scroll views do.</summary>
public sealed class RectMask : Clipper
{
    internal override void Begin(DrawList list) => list.BeginClip(RectTransform.ToWorld, RectTransform.Rect);
}

/// <summary>Clips its children to the shape of the image on the same object; without a sprite, to its rectangle.</summary>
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
