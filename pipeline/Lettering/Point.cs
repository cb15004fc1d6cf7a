namespace Pipeline;

/// <summary>A position or a direction on the grid of the letters, with y down.</summary>
public readonly record struct Point(double X, double Y)
{
    public double Length => Math.Sqrt(X * X + Y * Y);

    /// <summary>The direction turned left by 90 degrees, as seen on the page.</summary>
    public Point Left => new(Y, -X);

    public static Point operator +(Point a, Point b) => new(a.X + b.X, a.Y + b.Y);
    public static Point operator -(Point a, Point b) => new(a.X - b.X, a.Y - b.Y);
    public static Point operator *(Point a, double factor) => new(a.X * factor, a.Y * factor);
    public static double Distance(Point a, Point b) => (a - b).Length;
    public static double Dot(Point a, Point b) => a.X * b.X + a.Y * b.Y;
    public static double Cross(Point a, Point b) => a.X * b.Y - a.Y * b.X;
    public static Point Between(Point a, Point b, double share) => a + (b - a) * share;
}

/// <summary>A piece of a stroke: a straight line or a cubic curve with its two handles.</summary>
public readonly record struct Segment(Point Start, Point Handle1, Point Handle2, Point End, bool IsCurve)
{
    public static Segment Line(Point start, Point end) => new(start, start, end, end, false);

    public Segment Map(Func<Point, Point> place) => new(place(Start), place(Handle1), place(Handle2), place(End), IsCurve);

    /// <summary>Returns position and direction at a fraction of the way. Below 0 and above 1, the curve is extended.</summary>
    public (Point Place, Point Direction) At(double t)
    {
        var (place, way) = (Point.Between(Start, End, t), End - Start);
        if (IsCurve)
        {
            var s = 1 - t;
            place = Start * (s * s * s) + Handle1 * (3 * s * s * t) + Handle2 * (3 * s * t * t) + End * (t * t * t);
            way = (Handle1 - Start) * (s * s) + (Handle2 - Handle1) * (2 * s * t) + (End - Handle2) * (t * t);
        }
        var length = way.Length;
        return (place, length == 0 ? way : way * (1 / length));
    }

    public bool MakesCornerWith(Segment next) => Point.Dot(At(1).Direction, next.At(0).Direction) < .995;
}

/// <summary>One line that the pen draws without being lifted.</summary>
public sealed record Stroke(bool IsClosed, Segment[] Segments)
{
    public bool IsDot => Segments[0].Start == Segments[0].End;

    public Stroke Map(Func<Point, Point> place) => new(IsClosed, [.. Segments.Select(segment => segment.Map(place))]);
}
