using System.Numerics;
using nkast.Aether.Physics2D;
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

/// <summary>A convex part of a collider, to measure distances.</summary>
internal readonly struct ConvexPiece(Shape shape, int child)
{
    /// <summary>The solver adds a margin of this width around every polygon, so polygons are made smaller by as much.</summary>
    private const float Skin = Settings.PolygonRadius;

    private static readonly DistanceProxy point = new(new CircleShape(Skin, 1), 0);

    public readonly DistanceProxy Proxy = new(shape, child);
    private readonly float radius = shape.Radius;

    /// <summary>Corners of the axis-aligned bounding box.</summary>
    public (Vector2 Low, Vector2 High) GetBounds(Matrix3x2 frame)
    {
        var place = frame.ToAether();
        shape.ComputeAABB(out var around, ref place, child);
        return (around.LowerBound.ToVector2(), around.UpperBound.ToVector2());
    }

    /// <summary>The distance between two parts, negative if they overlap, and the nearest points of both.</summary>
    public float Gap(Matrix3x2 frame, in ConvexPiece other, Matrix3x2 otherFrame, out Vector2 here, out Vector2 there) =>
        Gap(frame, radius, other.Proxy, other.radius, otherFrame, out here, out there);

    /// <summary>The distance between this part and a point, negative if the point is inside, and the nearest point of this part.</summary>
    public float Gap(Matrix3x2 frame, Vector2 to, out Vector2 here) =>
        Gap(frame, radius, point, 0, Matrix3x2.CreateTranslation(to), out here, out _);

    private float Gap(Matrix3x2 frame, float radius, DistanceProxy other, float otherRadius, Matrix3x2 otherFrame,
        out Vector2 here, out Vector2 there)
    {
        var input = new DistanceInput
        {
            ProxyA = Proxy,
            ProxyB = other,
            TransformA = frame.ToAether(),
            TransformB = otherFrame.ToAether(),
        };
        Distance.ComputeDistance(out var found, out _, input);
        (here, there) = (found.PointA.ToVector2(), found.PointB.ToVector2());
        if (found.Distance > 0)
        {
            var direction = (there - here) / found.Distance;
            here += direction * radius;
            there -= direction * otherRadius;
        }
        return found.Distance - radius - otherRadius;
    }

    /// <summary>Adds a convex polygon with the given corners. A polygon without an area is left out.</summary>
    public static void AddConvex(List<Shape> shapes, ReadOnlySpan<Vector2> line, Matrix3x2 toSpace)
    {
        Span<Vector2> corners = stackalloc Vector2[line.Length];
        for (var i = 0; i < line.Length; i++) corners[i] = Vector2.Transform(line[i], toSpace);
        var area = Area(corners);
        if (MathF.Abs(area) < Skin * Skin) return;
        if (area < 0) corners.Reverse();

        var polygon = new Vertices(corners.Length);
        for (var i = 0; i < corners.Length; i++)
        {
            var before = OutwardNormal(corners[(i + corners.Length - 1) % corners.Length], corners[i]);
            var after = OutwardNormal(corners[i], corners[(i + 1) % corners.Length]);
            var inward = (before + after) / MathF.Max(0.1f, 1 + Vector2.Dot(before, after));
            polygon.Add((corners[i] - inward * Skin).ToAether());
        }
        shapes.Add(new PolygonShape(polygon, 1));
    }

    private static Vector2 OutwardNormal(Vector2 from, Vector2 to)
    {
        var along = Vector2.Normalize(to - from);
        return new Vector2(along.Y, -along.X);
    }

    private static float Area(ReadOnlySpan<Vector2> corners)
    {
        var twice = 0f;
        for (var i = 0; i < corners.Length; i++)
        {
            var next = corners[(i + 1) % corners.Length];
            twice += corners[i].X * next.Y - corners[i].Y * next.X;
        }
        return twice / 2;
    }
}
