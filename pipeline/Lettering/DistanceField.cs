using SkiaSharp;

namespace Pipeline;

/// <summary>Signed distance field: stores for each pixel how far its centre is from the edge of a shape.</summary>
public sealed class DistanceField
{
    private readonly double reach, growth, farthest;
    private readonly List<(Point Start, Point End)> edges;

    /// <summary>Left edge of the field, in pixels on the grid of the outlines.</summary>
    public int Left { get; }
    public int Top { get; }
    public int Width { get; }
    public int Height { get; }

    /// <param name="rings">Outlines in pixels, filled by the non-zero rule; they may overlap.</param>
    /// <param name="reach">Largest distance from the edge that is stored, in pixels.</param>
    /// <param name="growth">Pixels by which the edge lies outside the outlines.</param>
    public DistanceField(IEnumerable<Point[]> rings, double reach, double growth = 0)
    {
        (this.reach, this.growth, farthest) = (reach, growth, reach + growth);
        edges = OuterEdges(rings);
        Left = (int)Math.Floor(edges.Min(edge => edge.Start.X) - farthest);
        Top = (int)Math.Floor(edges.Min(edge => edge.Start.Y) - farthest);
        Width = (int)Math.Ceiling(edges.Max(edge => edge.Start.X) + farthest) - Left;
        Height = (int)Math.Ceiling(edges.Max(edge => edge.Start.Y) + farthest) - Top;
    }

    /// <summary>Calculates one byte per pixel: 0 is farthest outside, 255 farthest inside, and the edge in the middle.</summary>
    public byte[] Measure()
    {
        var distances = new double[Width * Height];
        Array.Fill(distances, farthest);
        foreach (var (start, end) in edges) MeasureAround(start, end, distances);

        var pixels = new byte[distances.Length];
        for (var y = 0; y < Height; y++)
        {
            var crossings = CrossingsOf(Top + y + .5);
            for (var (x, passed) = (0, 0); x < Width; x++)
            {
                while (passed < crossings.Count && crossings[passed] < Left + x + .5) passed++;
                var distance = distances[y * Width + x] * (passed % 2 == 1 ? 1 : -1);
                pixels[y * Width + x] = (byte)Math.Round(255 * Math.Clamp(.5 + (distance + growth) / (2 * reach), 0, 1));
            }
        }
        return pixels;
    }

    private void MeasureAround(Point start, Point end, double[] distances)
    {
        var way = end - start;
        var (left, right) = (Math.Min(start.X, end.X) - farthest - Left, Math.Max(start.X, end.X) + farthest - Left);
        var (top, bottom) = (Math.Min(start.Y, end.Y) - farthest - Top, Math.Max(start.Y, end.Y) + farthest - Top);
        for (var y = (int)Math.Max(0, top); y < Math.Min(Height, bottom); y++)
            for (var x = (int)Math.Max(0, left); x < Math.Min(Width, right); x++)
            {
                var offset = new Point(Left + x + .5, Top + y + .5) - start;
                var share = Math.Clamp(Point.Dot(offset, way) / Point.Dot(way, way), 0, 1);
                ref var nearest = ref distances[y * Width + x];
                nearest = Math.Min(nearest, (offset - way * share).Length);
            }
    }

    private List<double> CrossingsOf(double y)
    {
        var crossings = new List<double>();
        foreach (var (start, end) in edges)
            if (start.Y > y != end.Y > y) crossings.Add(start.X + (end.X - start.X) * (y - start.Y) / (end.Y - start.Y));
        crossings.Sort();
        return crossings;
    }

    /// <summary>Returns the edges of the whole shape, without those inside it where strokes cross.</summary>
    private static List<(Point Start, Point End)> OuterEdges(IEnumerable<Point[]> rings)
    {
        using var builder = new SKPathBuilder { FillType = SKPathFillType.Winding };
        foreach (var ring in rings) builder.AddPoly([.. ring.Select(point => new SKPoint((float)point.X, (float)point.Y))], true);
        using var path = builder.Detach();
        using var outline = path.Simplify()
            ?? throw new InvalidDataException("The outline of a letter crosses itself in a way that cannot be resolved.");

        var edges = new List<(Point, Point)>();
        using var steps = outline.CreateRawIterator();
        Span<SKPoint> points = stackalloc SKPoint[4];
        var (start, at) = (default(SKPoint), default(SKPoint));
        for (var verb = steps.Next(points); verb != SKPathVerb.Done; verb = steps.Next(points))
        {
            if (verb == SKPathVerb.Move)
            {
                start = at = points[0];
                continue;
            }
            var next = verb == SKPathVerb.Close ? start : points[1];
            if (next != at) edges.Add((new Point(at.X, at.Y), new Point(next.X, next.Y)));
            at = next;
        }
        return edges;
    }
}
