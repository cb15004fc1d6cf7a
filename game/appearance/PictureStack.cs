namespace FumbleStar;

/// <summary>Pictures that keep their order among each other, wherever they stand together among others.</summary>
public sealed class PictureStack
{
    private readonly List<(Renderer Picture, int Place)> pictures = [];
    private int bottom;

    /// <summary>The sorting order of place 0.</summary>
    public int Bottom
    {
        get => bottom;
        set
        {
            if (bottom == value) return;
            bottom = value;
            foreach (var (picture, place) in pictures) Put(picture, place);
        }
    }

    /// <summary>Takes up a picture, or a mask that acts on the pictures of its own place only. Those of one place lie as they were made.</summary>
    public void Add(Renderer picture, int place)
    {
        pictures.Add((picture, place));
        Put(picture, place);
    }

    private void Put(Renderer picture, int place)
    {
        picture.SortingOrder = bottom + place;
        if (picture is SpriteMask mask) mask.BackSortingOrder = mask.FrontSortingOrder = picture.SortingOrder;
    }
}
