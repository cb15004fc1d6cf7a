using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Common.Decomposition;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

public sealed class CircleCollider : Collider
{
    public float Radius
    {
        get;
        set => Reshape(ref field, value);
    } = 0.5f;

    private protected override void Build(Matrix3x2 toSpace, List<Shape> shapes)
    {
        // If the scale isn't the same in both directions, the larger one applies, because the shape must stay a circle.
        var radius = Radius * MathF.Max(new Vector2(toSpace.M11, toSpace.M12).Length(), new Vector2(toSpace.M21, toSpace.M22).Length());
        if (radius > 0) shapes.Add(new CircleShape(radius, 1) { Position = toSpace.Translation.ToAether() });
    }
}

public sealed class BoxCollider : Collider
{
    public Vector2 Size
    {
        get;
        set => Reshape(ref field, value);
    } = Vector2.One;

    private protected override void Build(Matrix3x2 toSpace, List<Shape> shapes)
    {
        var (x, y) = (Size.X / 2, Size.Y / 2);
        ConvexPiece.AddConvex(shapes, [new(-x, -y), new(x, -y), new(x, y), new(-x, y)], toSpace);
    }
}

public enum CapsuleDirection { X, Y }

/// <summary>A bar with rounded ends. Each end is half an octagon, so that the capsule can stand on it.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius
    {
        get;
        set => Reshape(ref field, value);
    } = 0.5f;

    /// <summary>The length, including the rounded ends.</summary>
    public float Height
    {
        get;
        set => Reshape(ref field, value);
    } = 2;

    public CapsuleDirection Direction
    {
        get;
        set => Reshape(ref field, value);
    } = CapsuleDirection.Y;

    private protected override void Build(Matrix3x2 toSpace, List<Shape> shapes)
    {
        const float eighth = 0.41421356f; // half a side of an octagon around a circle of radius 1
        var end = MathF.Max(Height / 2, Radius);
        var shoulder = end - Radius * (1 - eighth);
        var tip = Radius * eighth;
        if (Direction == CapsuleDirection.X) toSpace = Matrix3x2.CreateRotation(MathF.PI / 2) * toSpace;
        ConvexPiece.AddConvex(shapes,
            [
                new(-tip, -end), new(tip, -end), new(Radius, -shoulder), new(Radius, shoulder),
                new(tip, end), new(-tip, end), new(-Radius, shoulder), new(-Radius, -shoulder),
            ],
            toSpace);
    }
}

/// <summary>A closed polygon. It can be concave, but must not cross itself.</summary>
public sealed class PolygonCollider : Collider
{
    /// <summary>Points that are closer than this are merged, for example if the last point repeats the first.</summary>
    private const float SamePoint = 1e-3f;

    public Vector2[] Points
    {
        get;
        set => Reshape(ref field, value);
    } = [];

    private protected override void Build(Matrix3x2 toSpace, List<Shape> shapes)
    {
        var outline = new Vertices(Points.Length);
        for (var i = 0; i < Points.Length; i++)
            if (Vector2.Distance(Points[i], Points[(i + 1) % Points.Length]) > SamePoint) outline.Add(Points[i].ToAether());
        if (outline.Count < 3) return;
        outline.ForceCounterClockWise();
        foreach (var part in Triangulate.ConvexPartition(outline, TriangulationAlgorithm.Bayazit))
            ConvexPiece.AddConvex(shapes, part.Select(point => point.ToVector2()).ToArray(), toSpace);
    }
}
