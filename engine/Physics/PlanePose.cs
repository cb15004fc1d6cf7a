using System.Numerics;

namespace Engine;

/// <summary>
/// A position in the plane of play, and an angle there in radians. The angle is that of the upward direction, so an object that turns round
/// (half a turn about the vertical axis, or a mirrored scale) keeps it.
/// </summary>
internal readonly record struct PlanePose(Vector2 Position, float Angle)
{
    public static PlanePose Of(Transform transform)
    {
        var toWorld = transform.ToWorld;
        return new PlanePose(new Vector2(toWorld.M41, toWorld.M42), AngleOf(new Vector2(toWorld.M21, toWorld.M22)));
    }

    public static PlanePose Lerp(PlanePose from, PlanePose to, float share) =>
        new(Vector2.Lerp(from.Position, to.Position, share), from.Angle + (to.Angle - from.Angle) * share);

    /// <summary>The same pose, its angle counted on from another one instead of from 0, so that full turns are not lost.</summary>
    public PlanePose UnwrappedFrom(float angle) =>
        this with { Angle = angle + MathF.IEEERemainder(Angle - angle, MathF.Tau) };

    /// <summary>The part of a transform that matters in the plane.</summary>
    public static Matrix3x2 Flat(Matrix4x4 m) => new(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42);

    /// <summary>The pose of a transform as a matrix: its place and turn, without its scale.</summary>
    public static Matrix3x2 FrameOf(Transform transform)
    {
        var m = transform.ToWorld;
        var up = new Vector2(m.M21, m.M22);
        var length = up.Length();
        up = length > 0 ? up / length : Vector2.UnitY;
        return new Matrix3x2(up.Y, -up.X, up.X, up.Y, m.M41, m.M42);
    }

    public Matrix3x2 Frame => Matrix3x2.CreateRotation(Angle) with { M31 = Position.X, M32 = Position.Y };

    /// <summary>Puts a transform here. Its depth and its turns out of the plane stay.</summary>
    public void ApplyTo(Transform transform)
    {
        var position = Position;
        var (sin, cos) = MathF.SinCos(Angle);
        var up = new Vector2(-sin, cos);
        if (transform.Parent is { } parent)
        {
            // A parent that is seen edge-on has no place in the plane.
            if (!Matrix3x2.Invert(Flat(parent.ToWorld), out var fromWorld)) return;
            position = Vector2.Transform(position, fromWorld);
            up = Vector2.Normalize(Vector2.TransformNormal(up, fromWorld));
        }
        if (transform.LocalScale.Y < 0) up = -up;
        transform.LocalPosition = new Vector3(position, transform.LocalPosition.Z);
        transform.LocalRotation = Turned(transform.LocalRotation, up);
    }

    /// <summary>A rotation turned within the plane until its upward direction is the given one.</summary>
    private static Quaternion Turned(Quaternion rotation, Vector2 up)
    {
        if (rotation is { X: 0, Y: 0 }) return InPlane(up);
        var upNow = new Vector2(
            2 * (rotation.X * rotation.Y - rotation.W * rotation.Z),
            1 - 2 * (rotation.X * rotation.X + rotation.Z * rotation.Z));
        var (sin, cos) = MathF.SinCos(AngleOf(up) - AngleOf(upNow));
        return Quaternion.Normalize(InPlane(new Vector2(-sin, cos)) * rotation);
    }

    /// <summary>The turn about the z axis that leads from straight up to a direction; by half angles, as this runs for every limb in every step.</summary>
    private static Quaternion InPlane(Vector2 up)
    {
        var (sin, cos) = (-up.X, up.Y);
        if (cos < 0)
        {
            var z = MathF.Sqrt((1 - cos) / 2);
            return new Quaternion(0, 0, z, sin / (2 * z));
        }
        var w = MathF.Sqrt((1 + cos) / 2);
        return new Quaternion(0, 0, sin / (2 * w), w);
    }

    private static float AngleOf(Vector2 up) => MathF.Atan2(-up.X, up.Y);
}
