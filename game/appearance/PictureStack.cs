namespace FumbleStar;

/// <summary>Renderers whose sorting orders change together, so that their order among themselves stays the same.</summary>
public sealed class PictureStack
{
    private readonly List<(Renderer Picture, int Place)> pictures = [];
    private int bottom;

    /// <summary>Lowest sorting order of the stack.</summary>
    public int Bottom
    {
        get => bottom;
        set
        {
            if (bottom == value) return;
            bottom = value;
            foreach (var (picture, place) in pictures) ApplyOrder(picture, place);
        }
    }

    /// <summary>
    /// Adds a renderer, or a mask that affects only renderers with the same sorting order. Renderers with the same order are drawn in the
    /// order of their creation.
    /// </summary>
    /// <param name="place">Sorting order within the stack, from 0.</param>
    public void Add(Renderer picture, int place)
    {
        pictures.Add((picture, place));
        ApplyOrder(picture, place);
    }

    private void ApplyOrder(Renderer picture, int place)
    {
        picture.SortingOrder = bottom + place;
        if (picture is SpriteMask mask) mask.BackSortingOrder = mask.FrontSortingOrder = picture.SortingOrder;
    }
}
