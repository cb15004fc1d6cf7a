using System.Numerics;

namespace Engine;

/// <summary>
/// A position, and a rotation in the xy plane in radians. The angle is measured at the local y axis, so it stays the same if the object is
/// mirrored left to right.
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

    /// <summary>Adds full turns to the angle, so that it differs from another one by 180° at most.</summary>
    public PlanePose UnwrappedFrom(float angle) =>
        this with { Angle = angle + MathF.IEEERemainder(Angle - angle, MathF.Tau) };

    /// <summary>The part of a transformation matrix that applies to the xy plane.</summary>
    public static Matrix3x2 Flat(Matrix4x4 m) => new(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42);

    /// <summary>The position and rotation of a transform as a matrix, without its scale.</summary>
    public static Matrix3x2 FrameOf(Transform transform)
    {
        var m = transform.ToWorld;
        var up = new Vector2(m.M21, m.M22);
        var length = up.Length();
        up = length > 0 ? up / length : Vector2.UnitY;
        return new Matrix3x2(up.Y, -up.X, up.X, up.Y, m.M41, m.M42);
    }

    public Matrix3x2 Frame => Matrix3x2.CreateRotation(Angle) with { M31 = Position.X, M32 = Position.Y };

    /// <summary>Applies this pose to a transform. Its z position and its rotations about other axes stay.</summary>
    public void ApplyTo(Transform transform)
    {
        var position = Position;
        var (sin, cos) = MathF.SinCos(Angle);
        var up = new Vector2(-sin, cos);
        if (transform.Parent is { } parent)
        {
            // A parent that is seen edge-on has no area in the plane, so no position within it can be calculated.
            if (!Matrix3x2.Invert(Flat(parent.ToWorld), out var fromWorld)) return;
            position = Vector2.Transform(position, fromWorld);
            up = Vector2.Normalize(Vector2.TransformNormal(up, fromWorld));
        }
        if (transform.LocalScale.Y < 0) up = -up;
        transform.LocalPosition = new Vector3(position, transform.LocalPosition.Z);
        transform.LocalRotation = Turned(transform.LocalRotation, up);
    }

    /// <summary>Rotates about the z axis so that the local y axis points in the given direction.</summary>
    private static Quaternion Turned(Quaternion rotation, Vector2 up)
    {
        if (rotation is { X: 0, Y: 0 }) return InPlane(up);
        var upNow = new Vector2(
            2 * (rotation.X * rotation.Y - rotation.W * rotation.Z),
            1 - 2 * (rotation.X * rotation.X + rotation.Z * rotation.Z));
        var (sin, cos) = MathF.SinCos(AngleOf(up) - AngleOf(upNow));
        return Quaternion.Normalize(InPlane(new Vector2(-sin, cos)) * rotation);
    }

    /// <summary>
    /// Returns the rotation about the z axis from straight up to a direction. Uses half-angle formulas, which are faster than trigonometric
    /// functions, because this runs for every limb in every step.
    /// </summary>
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
