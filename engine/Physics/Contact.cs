using System.Numerics;

namespace Engine;

/// <summary>
/// Describes a contact of two solid colliders, for the callbacks of one of them. The object is reused for the next contact, so callbacks
/// must not keep it.
/// </summary>
public sealed class Contact
{
    private readonly Vector3[] points = new Vector3[2];

    /// <summary>The collider whose callback is called.</summary>
    public Collider Own { get; internal set; } = null!;

    /// <summary>The collider that <see cref="Own"/> touches. It may be destroyed when the contact ends.</summary>
    public Collider Other { get; internal set; } = null!;

    /// <summary>One or two points at which the colliders touch. When the contact ends, they are those of the previous step.</summary>
    public ReadOnlySpan<Vector3> Points => points.AsSpan(0, PointCount);

    /// <summary>The surface normal: the direction in which the other collider pushes this one.</summary>
    public Vector3 Normal { get; internal set; }

    /// <summary>Velocity relative to the other collider, measured at the first point before the collision changed it.</summary>
    public Vector3 RelativeVelocity { get; internal set; }

    internal int PointCount { get; set; }
    internal Vector3[] PointStore => points;
}
