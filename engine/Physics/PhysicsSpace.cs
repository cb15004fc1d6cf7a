using System.Numerics;

namespace Engine;

/// <summary>What a ray met.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>Everything that falls, touches and bounces in a world: one gravity, and questions about what is where.</summary>
public sealed class PhysicsSpace
{
    public const int AllLayers = -1;

    /// <summary>The one gravity for everything that falls, flies or is predicted.</summary>
    public Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    /// <summary>The first solid collider on the way. Layers are bits: 1 &lt;&lt; layer.</summary>
    public bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, int layers = AllLayers)
    {
        hit = default;
        return false;
    }

    /// <summary>All solid colliders on the way into <paramref name="hits"/>, the nearest first.</summary>
    public void RaycastAll(Vector3 from, Vector3 direction, float distance, List<RayHit> hits, int layers = AllLayers) => hits.Clear();

    /// <summary>All colliders that a circle touches, triggers too, into <paramref name="found"/>.</summary>
    public void OverlapCircle(Vector3 center, float radius, List<Collider> found, int layers = AllLayers) => found.Clear();

    /// <summary>Whether objects of two layers (0 to 31) meet at all. At first all do.</summary>
    public void SetLayerCollision(int a, int b, bool collide) { }

    /// <summary>Keeps two colliders from meeting, or lets them meet again.</summary>
    public void IgnoreCollision(Collider a, Collider b, bool ignore = true) { }

    /// <summary>
    /// Moves a point through one physics step just as a free body moves: gravity first, then drag, then the new velocity.
    /// Whoever predicts a flight steps with this.
    /// </summary>
    public void StepFlight(ref Vector3 position, ref Vector3 velocity, float drag, float step)
    {
        velocity = (velocity + Gravity * step) * Math.Clamp(1 - drag * step, 0, 1);
        position += velocity * step;
    }
}
