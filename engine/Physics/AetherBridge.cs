using System.Numerics;
using System.Runtime.CompilerServices;
using Aether = nkast.Aether.Physics2D.Common;

namespace Engine;

/// <summary>Vectors between our world and the solver's; both are two floats.</summary>
internal static class AetherBridge
{
    public static Aether.Vector2 ToAether(this Vector2 v) => Unsafe.BitCast<Vector2, Aether.Vector2>(v);
    public static Aether.Vector2 ToAether(this Vector3 v) => new(v.X, v.Y);
    public static Vector2 ToVector2(this Aether.Vector2 v) => Unsafe.BitCast<Aether.Vector2, Vector2>(v);
    public static Vector3 ToVector3(this Aether.Vector2 v) => new(v.X, v.Y, 0);
}
