using System.Numerics;

namespace Engine;

/// <summary>
/// Where a thing lies in the plane of play and how far it is turned there, in radians.
/// It is turned as its upward direction is, so a thing that turns round (half a turn about the vertical axis,
/// or a mirrored scale) keeps its angle.
/// </summary>
internal readonly record struct PlanePose(Vector2 Position, float Angle)
{
    public static PlanePose Of(Transform transform)
    {
        var toWorld = transform.ToWorld;
        return new PlanePose(new Vector2(toWorld.M41, toWorld.M42), MathF.Atan2(-toWorld.M21, toWorld.M22));
    }

    public static PlanePose Lerp(PlanePose from, PlanePose to, float share) =>
        new(Vector2.Lerp(from.Position, to.Position, share), from.Angle + (to.Angle - from.Angle) * share);

    /// <summary>The part of a transform that matters in the plane.</summary>
    public static Matrix3x2 Flat(Matrix4x4 m) => new(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42);

    public Matrix3x2 ToWorld
    {
        get
        {
            var toWorld = Matrix3x2.CreateRotation(Angle);
            toWorld.Translation = Position;
            return toWorld;
        }
    }

    /// <summary>Puts a transform here. Its depth and its turns out of the plane stay.</summary>
    public void Give(Transform transform)
    {
        var position = Position;
        var angle = Angle;
        if (transform.Parent is { } parent)
        {
            // Seen edge-on, the parent has no room for a place in the plane.
            if (!Matrix3x2.Invert(Flat(parent.ToWorld), out var fromWorld)) return;
            position = Vector2.Transform(position, fromWorld);
            var (sin, cos) = MathF.SinCos(angle);
            angle = AngleOf(Vector2.TransformNormal(new Vector2(-sin, cos), fromWorld));
        }
        if (transform.LocalScale.Y < 0) angle += MathF.PI;
        transform.LocalPosition = new Vector3(position, transform.LocalPosition.Z);
        transform.LocalRotation = Turned(transform.LocalRotation, angle);
    }

    private static Quaternion Turned(Quaternion rotation, float angle)
    {
        if (rotation is not { X: 0, Y: 0 })
        {
            var up = new Vector2(
                2 * (rotation.X * rotation.Y - rotation.W * rotation.Z),
                1 - 2 * (rotation.X * rotation.X + rotation.Z * rotation.Z));
            return Quaternion.Normalize(InPlane(angle - AngleOf(up)) * rotation);
        }
        return InPlane(angle);
    }

    private static Quaternion InPlane(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle / 2);
        return new Quaternion(0, 0, sin, cos);
    }

    private static float AngleOf(Vector2 up) => MathF.Atan2(-up.X, up.Y);
}
