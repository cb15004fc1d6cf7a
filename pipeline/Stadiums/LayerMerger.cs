using SkiaSharp;

namespace Pipeline;

/// <summary>
/// Merges the drawings of a stadium into as few pictures as possible. The game draws people and moving things between these pictures.
/// Pixels in front of people or moving things go into the next picture above them. All other pixels go into the lowest picture. A height is
/// a position in the drawing order: even for pictures, odd for people and moving things.
/// </summary>
internal sealed class LayerMerger(SKRectI area)
{
    private readonly byte[] heights = new byte[area.Width * area.Height];
    private readonly List<DyedPicture> pictures = [];

    /// <summary>The merged pictures from back to front, with their positions in the drawing order.</summary>
    public IEnumerable<(int Height, DyedPicture Picture)> Pictures => pictures.Select((picture, i) => (i * 2, picture));

    public void Add(DyedPicture drawn)
    {
        Overlay(drawn, (pixel, from) =>
        {
            if (drawn.AlphaAt(from) == 0) return;
            if (heights[pixel] % 2 == 1) heights[pixel]++;
            PictureAt(heights[pixel]).Cover(pixel, drawn, from);
            // Opaque pixels are also drawn into the lowest picture, so that no seam shows at the edge of the higher one.
            if (heights[pixel] > 0 && drawn.AlphaAt(from) == 255) PictureAt(0).Cover(pixel, drawn, from);
        });
    }

    /// <summary>Tints all pictures that were added before. Transparent pixels stay transparent.</summary>
    public void AddVeil(DyedPicture veil) => Overlay(veil, (pixel, from) =>
    {
        foreach (var picture in pictures) picture.Tint(pixel, veil, from);
    });

    /// <summary>Reserves an area for people or a moving thing, and returns their position in the drawing order.</summary>
    public int Reserve(SKRectI reach)
    {
        reach.Intersect(area);
        var height = 0;
        ForEach(reach, pixel => height = Math.Max(height, heights[pixel]));
        if (height % 2 == 0) height++;
        ForEach(reach, pixel => heights[pixel] = (byte)height);
        return height;
    }

    private DyedPicture PictureAt(int height)
    {
        while (pictures.Count <= height / 2) pictures.Add(new DyedPicture(area));
        return pictures[height / 2];
    }

    private void Overlay(DyedPicture drawn, Action<int, int> join)
    {
        var common = SKRectI.Intersect(drawn.Area, area);
        for (var y = common.Top; y < common.Bottom; y++)
            for (var x = common.Left; x < common.Right; x++)
                join((y - area.Top) * area.Width + x - area.Left, (y - drawn.Area.Top) * drawn.Area.Width + x - drawn.Area.Left);
    }

    private void ForEach(SKRectI part, Action<int> visit)
    {
        for (var y = part.Top; y < part.Bottom; y++)
            for (var x = part.Left; x < part.Right; x++) visit((y - area.Top) * area.Width + x - area.Left);
    }
}
