namespace Pipeline;

/// <summary>A picture to be placed on an atlas page: its pixels with the gutter around them, and its data for the game.</summary>
public sealed record StoredPicture(string Sheet, Picture Picture, Bitmap Pixels, Rect Inked, float WorldUnit)
{
    /// <summary>
    /// Number of pixels around a sprite that repeat its edge. As sprites also begin at multiples of four pixels, neighbours stay apart in
    /// mipmaps down to a quarter of the size.
    /// </summary>
    public const int Gutter = 2;
}

/// <summary>Packs pictures onto as few pages as they need, in their order, and writes the pages.</summary>
/// <param name="name">The folder in "built" to which the pages go.</param>
/// <param name="fullSizeOnly">True if the pictures are never drawn much smaller than stored, so that the pages need no mipmaps.</param>
public sealed class AtlasPages(string name, int largest, string targetFolder, bool fullSizeOnly = false)
{
    private const int Grid = 4;

    public void Add(Atlas atlas, List<StoredPicture> stored)
    {
        var jobs = new List<Action>();
        for (var first = 0; first < stored.Count;)
        {
            var count = CountThatFit(stored, first);
            jobs.Add(AddPage(atlas, stored.GetRange(first, count)));
            first += count;
        }
        Parallel.Invoke([.. jobs]);
    }

    /// <summary>
    /// Returns how many of the next pictures fit on one page. Pictures keep their order, so that those drawn together share a page.
    /// </summary>
    private int CountThatFit(List<StoredPicture> stored, int first)
    {
        var (fit, tooMany) = (0, stored.Count - first + 1);
        while (tooMany - fit > 1)
        {
            var count = (fit + tooMany) / 2;
            if (Packer.Pack(SizesOf(stored.GetRange(first, count)), largest, largest) != null) fit = count;
            else tooMany = count;
        }
        return Math.Max(1, fit); // a picture that is larger than a page gets one of its own
    }

    private static List<(int Width, int Height)> SizesOf(IEnumerable<StoredPicture> stored) =>
        [.. stored.Select(item => (Room(item.Pixels.Width), Room(item.Pixels.Height)))];

    private static int Room(int length) => (length + Grid - 1) / Grid * Grid;

    /// <summary>Adds the page's sprites to the atlas, and returns a job that draws and writes the page.</summary>
    private Action AddPage(Atlas atlas, List<StoredPicture> stored)
    {
        var (width, height, places) = SmallestPage(SizesOf(stored));
        var page = new Texture($"{name}/{atlas.Pages.Count + 1}.qoi", width, height) { HasNoMipmaps = fullSizeOnly };
        atlas.Pages.Add(page);
        for (var i = 0; i < stored.Count; i++)
        {
            var (item, place) = (stored[i], places[i]);
            if (!atlas.Sheets.TryGetValue(item.Sheet, out var sheet)) atlas.Sheets.Add(item.Sheet, sheet = []);
            const int gutter = StoredPicture.Gutter;
            sheet.Add(new Sprite
            {
                Name = item.Picture.Name,
                Texture = page,
                Source = new Rect(place.X + gutter, place.Y + gutter, item.Pixels.Width - 2 * gutter, item.Pixels.Height - 2 * gutter),
                Size = item.Picture.Size,
                TrimmedRect = item.Inked,
                Pivot = item.Picture.Pivot,
                SliceBorders = item.Picture.Cut,
                UnitsPerWorldUnit = item.WorldUnit,
                Marks = item.Picture.Marks,
            });
        }

        return () =>
        {
            var pixels = new Bitmap(width, height);
            for (var i = 0; i < stored.Count; i++) pixels.Paste(stored[i].Pixels, places[i].X, places[i].Y);
            Qoi.Save(pixels, Path.Combine(targetFolder, Path.GetFileName(page.Name)));
        };
    }

    private (int Width, int Height, (int X, int Y)[] Places) SmallestPage(List<(int Width, int Height)> sizes)
    {
        var most = Math.Max(largest, sizes.Max(size => Math.Max(size.Width, size.Height)));
        var side = (int)Math.Sqrt(sizes.Sum(size => (double)size.Width * size.Height)) / Grid * Grid;
        while (true)
        {
            if (Packer.Pack(sizes, side, side) is { } places)
            {
                var width = places.Zip(sizes, (place, size) => place.X + size.Width).Max();
                var height = places.Zip(sizes, (place, size) => place.Y + size.Height).Max();
                return (width, height, places);
            }
            side = Math.Min(most, side + 8 * Grid);
        }
    }
}
