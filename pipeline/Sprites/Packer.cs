/*
 * Places rectangles on a page of fixed size, all or nothing. Pack orders them and asks Place for
 * one position at a time; Place picks an empty area, and Take and Add then update the shared list
 * of empty areas. Each placement depends on the ones before, so the order of calls decides the
 * result.
 */
using SkiaSharp;

namespace Pipeline;

/// <summary>
/// Packs rectangles onto a page (MaxRects algorithm). Keeps a list of the largest empty areas, which may overlap. Puts each rectangle
/// where it leaves the narrowest strip.
/// </summary>
public sealed class Packer(int width, int height)
{
    private readonly List<SKRectI> empty = [new(0, 0, width, height)];

    /// <summary>Returns positions for all sizes on one page, in their order. Null if they don't fit.</summary>
    public static (int X, int Y)[]? Pack(IReadOnlyList<(int Width, int Height)> sizes, int width, int height)
    {
        // Sums the areas as long, since int could overflow. Passing this test does not prove a
        // fit; the loop below can still fail.
        if (sizes.Sum(size => (long)size.Width * size.Height) > (long)width * height) return null;
        var packer = new Packer(width, height);
        var places = new (int X, int Y)[sizes.Count];
        // Places long rectangles first, while large empty areas remain. The indices are sorted,
        // not the sizes, so each position returns to its caller's slot.
        var largestFirst = Enumerable.Range(0, sizes.Count)
            .OrderByDescending(i => Math.Max(sizes[i].Width, sizes[i].Height))
            .ThenByDescending(i => Math.Min(sizes[i].Width, sizes[i].Height));
        foreach (var i in largestFirst)
        {
            if (packer.Place(sizes[i].Width, sizes[i].Height) is not { } place) return null;
            places[i] = (place.Left, place.Top);
        }
        return places;
    }

    private SKRectI? Place(int rectWidth, int rectHeight)
    {
        var (best, narrowest, widest) = (default(SKRectI?), int.MaxValue, int.MaxValue);
        foreach (var room in empty)
        {
            var (across, down) = (room.Width - rectWidth, room.Height - rectHeight);
            if (across < 0 || down < 0) continue;
            var (narrow, wide) = (Math.Min(across, down), Math.Max(across, down));
            // Compares the smaller leftover first and the larger one on a tie. A 30 x 20 rectangle
            // in a 32 x 90 area scores (2, 70) and beats a 40 x 25 area with (5, 10).
            if (narrow < narrowest || narrow == narrowest && wide < widest)
                (best, narrowest, widest) = (SKRectI.Create(room.Left, room.Top, rectWidth, rectHeight), narrow, wide);
        }
        if (best is { } taken) Take(taken);
        return best;
    }

    private void Take(SKRectI taken)
    {
        // The list must be complete before areas are removed, as a lazy query would read the
        // changed list.
        var cut = empty.Where(room => room.IntersectsWith(taken)).ToList();
        empty.RemoveAll(cut.Contains);
        foreach (var room in cut)
        {
            // The four strips beside the rectangle overlap at the corners. Taking 30 x 20 at the
            // corner of a 100 x 100 page leaves 70 x 100 on the right and 100 x 80 below; the
            // other two have no extent and are dropped.
            Add(new SKRectI(room.Left, room.Top, taken.Left, room.Bottom));
            Add(new SKRectI(taken.Right, room.Top, room.Right, room.Bottom));
            Add(new SKRectI(room.Left, room.Top, room.Right, taken.Top));
            Add(new SKRectI(room.Left, taken.Bottom, room.Right, room.Bottom));
        }
    }

    private void Add(SKRectI room)
    {
        // Keeps areas free of others that contain them, so the list holds only the largest ones.
        if (room.Width <= 0 || room.Height <= 0 || empty.Any(other => other.Contains(room))) return;
        empty.RemoveAll(room.Contains);
        empty.Add(room);
    }
}
