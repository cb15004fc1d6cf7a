namespace Pipeline;

/// <summary>Calculates the outlines of one stroke, on a grid on which the pen is a circle of diameter 1.</summary>
public sealed class PenLine
{
    private const int StepsPerCurve = 14;

    private readonly Pen pen;
    private readonly Stroke stroke;
    private readonly Segment[] segments;
    private readonly bool startIsFree, endIsFree;
    private readonly List<(Point Place, Point Direction, double Way)[]> samples = [];
    private readonly double length;
    private readonly List<Edge> leftSide = [], rightSide = [];

    public PenLine(Pen pen, Stroke stroke, IReadOnlyList<Stroke> all)
    {
        (this.pen, this.stroke) = (pen, stroke);
        segments = stroke.Map(pen.ToPenGrid).Segments;
        startIsFree = !stroke.IsClosed && !TouchesAnother(stroke.Segments[0].Start, 0, all);
        endIsFree = !stroke.IsClosed && !TouchesAnother(stroke.Segments[^1].End, stroke.Segments.Length - 1, all);
        foreach (var segment in segments)
        {
            var steps = segment.IsCurve ? StepsPerCurve : 1;
            var row = new (Point Place, Point Direction, double Way)[steps + 1];
            for (var i = 0; i <= steps; i++)
            {
                var (place, direction) = segment.At((double)i / steps);
                if (i > 0) length += pen.FromPenGrid(place - row[i - 1].Place).Length;
                row[i] = (place, direction, length);
            }
            samples.Add(row);
        }
    }

    public IEnumerable<Edge[]> Rings()
    {
        DrawSides();
        if (startIsFree) CutEnd(atEnd: false);
        if (endIsFree) CutEnd(atEnd: true);

        var back = Enumerable.Reverse(rightSide);
        IEnumerable<Edge[]> rings = stroke.IsClosed ? [[.. leftSide], [.. back]] : [[.. leftSide, .. back]];
        rings = rings.Select(ring => ring.Select(edge => edge with { Place = pen.FromPenGrid(edge.Place) }).ToArray());
        return pen.IsSolid ? [rings.MaxBy(Area)!] : rings;
    }

    /// <summary>
    /// True if an end of the stroke touches another stroke, or another segment of the same stroke. Only ends that touch nothing are free:
    /// these are cut, and may be extended.
    /// </summary>
    private bool TouchesAnother(Point end, int ownSegment, IReadOnlyList<Stroke> all)
    {
        var others = all.Where(other => other != stroke).SelectMany(other => other.Segments);
        var own = stroke.Segments.Where((_, i) => Math.Abs(i - ownSegment) > 1);
        return others.Concat(own).Any(segment => Touches(end, segment));
    }

    private static bool Touches(Point point, Segment segment)
    {
        var steps = segment.IsCurve ? 24 : 1;
        for (var i = 0; i < steps; i++)
        {
            var from = segment.At((double)i / steps).Place;
            var way = segment.At((i + 1.0) / steps).Place - from;
            var share = Math.Clamp(Point.Dot(point - from, way) / Math.Max(1e-9, Point.Dot(way, way)), 0, 1);
            if (Point.Distance(point, from + way * share) < 4) return true;
        }
        return false;
    }

    private void DrawSides()
    {
        for (var i = 0; i < segments.Length; i++)
        {
            var goesOnSmoothly = i > 0 && !stroke.Segments[i - 1].MakesCornerWith(stroke.Segments[i]);
            foreach (var (place, direction, way) in samples[i].Skip(goesOnSmoothly ? 1 : 0))
            {
                var (left, right) = Halves(way);
                leftSide.Add(new(place + direction.Left * left, false));
                rightSide.Add(new(place - direction.Left * right, false));
            }
            var next = (i + 1) % segments.Length;
            if ((next > 0 || stroke.IsClosed) && stroke.Segments[i].MakesCornerWith(stroke.Segments[next])) AddCorner(i, next);
        }
    }

    /// <summary>
    /// Returns the distances from the stroke's middle line to its left and right edges. Where a curve leaves another stroke, the outer side
    /// of the curve is thinner.
    /// </summary>
    private (double Left, double Right) Halves(double way)
    {
        var (left, right) = (.5, .5);
        Thin(segments[0], startIsFree, way);
        Thin(segments[^1], endIsFree, length - way);
        return (left, right);

        void Thin(Segment segment, bool isFree, double distance)
        {
            if (stroke.IsClosed || isFree || !segment.IsCurve || pen.Joint == 1) return;
            var share = Math.Min(1, distance / pen.Width / 2.7);
            var half = .5 * (pen.Joint + (1 - pen.Joint) * share * share * (3 - 2 * share));
            if (Point.Cross(segment.At(0).Direction, segment.At(1).Direction) > 0) left = Math.Min(left, half);
            else right = Math.Min(right, half);
        }
    }

    /// <summary>
    /// Adds a corner to both edges of the stroke. The outer edge is pointed, but stays within the pen's bounding box at this corner. The
    /// inner edge passes through the corner of the middle line.
    /// </summary>
    private void AddCorner(int from, int to)
    {
        var (middle, before) = segments[from].At(1);
        var after = segments[to].At(0).Direction;
        var cross = Point.Cross(before, after);
        var (outside, inside) = cross > 0 ? (leftSide, rightSide) : (rightSide, leftSide);
        var half = Math.CopySign(.5, cross);
        var (a, b) = (middle + before.Left * half, middle + after.Left * half);
        var reach = Math.Abs(cross) > 1e-6 ? Point.Cross(b - a, after) / cross : 0;

        List<Point> shape = [middle, a, a + before * reach, b];
        shape = Clip(shape, new(1, 0), middle.X + .5);
        shape = Clip(shape, new(-1, 0), .5 - middle.X);
        shape = Clip(shape, new(0, 1), middle.Y + .5);
        shape = Clip(shape, new(0, -1), .5 - middle.Y);

        var first = shape.IndexOf(shape.MinBy(point => Point.Distance(point, middle)));
        for (var i = 1; i < shape.Count; i++)
        {
            var point = shape[(first + i) % shape.Count];
            if (Math.Min(Point.Distance(point, a), Point.Distance(point, b)) > .004) outside.Add(new(point, true));
        }
        inside.Add(new(middle, false));
    }

    /// <summary>
    /// Cuts a free end of the stroke horizontally, vertically, or at right angles to the stroke. A straight end is first extended by half
    /// the pen's diameter. A curve isn't extended, and neither is a short straight piece after a curve.
    /// </summary>
    private void CutEnd(bool atEnd)
    {
        var (segment, onPage) = atEnd ? (segments[^1], stroke.Segments[^1]) : (segments[0], stroke.Segments[0]);
        var (t, outwards) = atEnd ? (1, 1) : (0, -1);
        var (place, along) = segment.At(t);
        var heading = along * outwards;
        var shownHeading = onPage.At(t).Direction;
        var isUpright = Math.Abs(shownHeading.X) < 1.1 * Math.Abs(shownHeading.Y);
        var cut = pen.CutsAcross ? heading
            : isUpright ? new Point(0, Math.CopySign(1, heading.Y))
            : new Point(Math.CopySign(1, heading.X), 0);
        var limit = Point.Dot(place, cut) + (ExtendsBeyondEnd(atEnd) ? .5 : 0);

        // Extends the stroke beyond its end, so that CutOff can give it a straight end.
        var beyond = segment.IsCurve
            ? Enumerable.Range(1, 8).Select(i => segment.At(t + outwards * i * .05))
                .Select(sample => (sample.Place, Direction: sample.Direction * outwards)).ToList()
            : [(place, heading)];
        beyond.Add((beyond[^1].Place + beyond[^1].Direction * 5, beyond[^1].Direction));

        foreach (var (side, half) in new[] { (leftSide, .5 * outwards), (rightSide, -.5 * outwards) })
        {
            if (!atEnd) side.Reverse();
            side.AddRange(beyond.Select(sample => new Edge(sample.Place + sample.Direction.Left * half, false)));
            CutOff(side, cut, limit);
            if (!atEnd) side.Reverse();
        }
    }

    private bool ExtendsBeyondEnd(bool atEnd)
    {
        var segments = stroke.Segments;
        var segment = atEnd ? segments[^1] : segments[0];
        if (segment.IsCurve) return false;
        return segments.Length == 1 || Point.Distance(segment.Start, segment.End) > 90
            || (atEnd ? segments[^2].MakesCornerWith(segments[^1]) : segments[0].MakesCornerWith(segments[1]));
    }

    private static void CutOff(List<Edge> side, Point cut, double limit)
    {
        double Over(Edge edge) => Point.Dot(edge.Place, cut) - limit;

        Edge? removed = null;
        while (side.Count > 1 && Over(side[^1]) > 0)
        {
            removed = side[^1];
            side.RemoveAt(side.Count - 1);
        }
        if (removed is not { } outer) return;
        var inner = side[^1];
        side.Add(new(Point.Between(inner.Place, outer.Place, Over(inner) / (Over(inner) - Over(outer))), true));
    }

    /// <summary>Cuts off the part of a polygon that lies beyond the limit in the given direction, and returns the rest.</summary>
    private static List<Point> Clip(List<Point> polygon, Point direction, double limit)
    {
        var kept = new List<Point>();
        for (var i = 0; i < polygon.Count; i++)
        {
            var (a, b) = (polygon[i], polygon[(i + 1) % polygon.Count]);
            var (overA, overB) = (Point.Dot(a, direction) - limit, Point.Dot(b, direction) - limit);
            if (overA <= 1e-9) kept.Add(a);
            if (Math.Min(overA, overB) < -1e-9 && Math.Max(overA, overB) > 1e-9) kept.Add(Point.Between(a, b, overA / (overA - overB)));
        }
        return kept;
    }

    private static double Area(Edge[] ring) =>
        Math.Abs(ring.Select((edge, i) => Point.Cross(edge.Place, ring[(i + 1) % ring.Length].Place)).Sum());
}
