namespace Pipeline;

/// <summary>A point of an outline, and whether the outline has a corner there that should be round.</summary>
public readonly record struct Edge(Point Place, bool IsCorner);

/// <summary>Rounds the corners of outlines.</summary>
public static class CornerRounding
{
    private const double CircleHandle = .5523;
    private const int StepsPerArc = 6;

    public static Point[] Round(Edge[] ring, double radius)
    {
        var arcs = new Dictionary<int, Point[]>();
        var replaced = new HashSet<int>();
        for (var corner = 0; corner < ring.Length; corner++)
        {
            if (!ring[corner].IsCorner) continue;
            var longest = Math.Min(RoomForRounding(ring, corner, -1, radius), RoomForRounding(ring, corner, 1, radius));
            var place = ring[corner].Place;
            var into = place - Walk(ring, corner, -1, Math.Min(radius, longest)).Place;
            var outOf = Walk(ring, corner, 1, Math.Min(radius, longest)).Place - place;
            var turn = Math.Abs(Math.Atan2(Point.Cross(into, outOf), Point.Dot(into, outOf)));
            var distance = Math.Min(radius * (.4 + .6 * Math.Tan(Math.Min(turn, 2.4) / 2)), longest);
            if (distance < .5) continue;

            var (start, lastBefore) = Walk(ring, corner, -1, distance);
            var (end, firstAfter) = Walk(ring, corner, 1, distance);
            Replace(corner, lastBefore, -1);
            Replace(corner, firstAfter, 1);
            var arc = new Segment(start, Point.Between(start, place, CircleHandle), Point.Between(end, place, CircleHandle), end, true);
            arcs[corner] = [.. Enumerable.Range(0, StepsPerArc + 1).Select(i => arc.At((double)i / StepsPerArc).Place)];
        }
        return [.. Enumerable.Range(0, ring.Length).SelectMany(PointsAt)];

        Point[] PointsAt(int corner) =>
            arcs.TryGetValue(corner, out var arc) ? arc : replaced.Contains(corner) ? [] : [ring[corner].Place];

        void Replace(int corner, int last, int step)
        {
            for (var i = corner; i != last; i = Next(ring, i, step)) replaced.Add(i);
            if (last != corner) replaced.Add(last);
        }
    }

    private static int Next(Edge[] ring, int i, int step) => (i + step + ring.Length) % ring.Length;

    /// <summary>Returns the position at a distance from a corner along the outline, and the last point passed on the way.</summary>
    private static (Point Place, int LastPassed) Walk(Edge[] ring, int from, int step, double distance)
    {
        while (true)
        {
            var next = Next(ring, from, step);
            var length = Point.Distance(ring[from].Place, ring[next].Place);
            if (length >= distance) return (Point.Between(ring[from].Place, ring[next].Place, length == 0 ? 0 : distance / length), from);
            distance -= length;
            from = next;
        }
    }

    /// <summary>
    /// Returns how much of the outline beside a corner may be rounded. This is half the way to the next corner. If there is no corner
    /// within four radii, returns at least four radii, which is always enough.
    /// </summary>
    private static double RoomForRounding(Edge[] ring, int from, int step, double radius)
    {
        var distance = 0.0;
        while (distance < 4 * radius)
        {
            var next = Next(ring, from, step);
            distance += Point.Distance(ring[from].Place, ring[next].Place);
            from = next;
            if (ring[from].IsCorner) return distance / 2;
        }
        return distance;
    }
}
