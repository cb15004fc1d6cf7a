namespace Pipeline;

/// <summary>
/// Lays rectangles onto a page, each as low as it can lie on the "skyline" of those already there.
/// </summary>
public sealed class Packer(int width, int height)
{
    private readonly List<(int X, int Y, int Width)> skyline = [(0, 0, width)];

    /// <summary>Places for all sizes on one page, in their order, or null when they don't fit.</summary>
    public static (int X, int Y)[]? Pack(IReadOnlyList<(int Width, int Height)> sizes, int width, int height)
    {
        var packer = new Packer(width, height);
        var places = new (int X, int Y)[sizes.Count];
        foreach (var i in Enumerable.Range(0, sizes.Count).OrderByDescending(i => sizes[i].Height).ThenByDescending(i => sizes[i].Width))
        {
            if (packer.Place(sizes[i].Width, sizes[i].Height) is not { } place) return null;
            places[i] = place;
        }
        return places;
    }

    private (int X, int Y)? Place(int rectWidth, int rectHeight)
    {
        var (best, bestX, bestY) = (-1, 0, int.MaxValue);
        for (var i = 0; i < skyline.Count; i++)
        {
            if (skyline[i].X + rectWidth > width) break;
            var y = RestingHeight(i, rectWidth);
            if (y + rectHeight <= height && y < bestY) (best, bestX, bestY) = (i, skyline[i].X, y);
        }
        if (best < 0) return null;
        Raise(best, bestX, bestY + rectHeight, rectWidth);
        return (bestX, bestY);
    }

    private int RestingHeight(int first, int rectWidth)
    {
        var (y, covered) = (0, 0);
        for (var i = first; covered < rectWidth; i++)
        {
            y = Math.Max(y, skyline[i].Y);
            covered += skyline[i].Width;
        }
        return y;
    }

    private void Raise(int first, int x, int y, int rectWidth)
    {
        skyline.Insert(first, (x, y, rectWidth));
        var next = first + 1;
        while (next < skyline.Count && skyline[next].X < x + rectWidth)
        {
            var hidden = x + rectWidth - skyline[next].X;
            if (hidden < skyline[next].Width)
            {
                skyline[next] = (x + rectWidth, skyline[next].Y, skyline[next].Width - hidden);
                break;
            }
            skyline.RemoveAt(next);
        }
    }
}
