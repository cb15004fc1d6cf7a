using System.Numerics;
using System.Runtime.CompilerServices;
using Aether = nkast.Aether.Physics2D.Common;

namespace Engine;

/// <summary>Converts vectors and poses to and from the types of Aether.Physics2D, the physics solver.</summary>
internal static class AetherBridge
{
    public static Aether.Vector2 ToAether(this Vector2 v) => Unsafe.BitCast<Vector2, Aether.Vector2>(v);
    public static Aether.Vector2 ToAether(this Vector3 v) => new(v.X, v.Y);
    public static Vector2 ToVector2(this Aether.Vector2 v) => Unsafe.BitCast<Aether.Vector2, Vector2>(v);
    public static Vector3 ToVector3(this Aether.Vector2 v) => new(v.X, v.Y, 0);
    public static Vector3 ToVector3(this Vector2 v) => new(v, 0);
    public static Vector2 ToVector2(this Vector3 v) => new(v.X, v.Y);

    /// <summary>Converts a matrix that only rotates and moves, such as one from <see cref="PlanePose.FrameOf"/>.</summary>
    public static Aether.Transform ToAether(this Matrix3x2 frame) =>
        new(new Aether.Vector2(frame.M31, frame.M32), new Aether.Complex(frame.M11, frame.M12));
}
