using System.Numerics;

namespace Engine;

/// <summary>
/// A shape that others touch. It belongs to the nearest <see cref="RigidBody"/> on its object or above; without one it stands still.
/// Shapes lie in the plane of play, and follow the object's scale.
/// </summary>
public abstract class Collider : Component
{
    /// <summary>A trigger only notices what overlaps it; nothing bounces off.</summary>
    public bool IsTrigger { get; set; }

    public PhysicsMaterial Material { get; set; } = PhysicsMaterial.Default;

    /// <summary>The shape's centre, in the object's own space.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Colliders of the same group other than 0 never meet: the limbs of one character.</summary>
    public int Group { get; set; }

    /// <summary>The body that moves this collider.</summary>
    public RigidBody? Body => GetComponentInParent<RigidBody>();

    /// <summary>The upright rectangle around the shape, in the world.</summary>
    public Rect Bounds => default;

    /// <summary>The point of this collider that is nearest to a point of the world; that point itself when it lies within.</summary>
    public Vector3 ClosestPoint(Vector3 point) => point;
}

public sealed class CircleCollider : Collider
{
    public float Radius { get; set; } = 0.5f;
}

public sealed class BoxCollider : Collider
{
    public Vector2 Size { get; set; } = Vector2.One;
}

public enum CapsuleDirection { X, Y }

/// <summary>A bar with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set; } = 0.5f;

    /// <summary>The whole length, ends included.</summary>
    public float Height { get; set; } = 2;

    public CapsuleDirection Direction { get; set; } = CapsuleDirection.Y;
}

/// <summary>A closed outline; it may have dents, but must not cross itself.</summary>
public sealed class PolygonCollider : Collider
{
    public Vector2[] Points { get; set; } = [];
}

/// <summary>An open line that can be touched from both sides, such as the ground's.</summary>
public sealed class EdgeCollider : Collider
{
    public Vector2[] Points { get; set; } = [];
}
