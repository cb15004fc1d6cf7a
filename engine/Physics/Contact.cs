using System.Numerics;

namespace Engine;

/// <summary>
/// Two solid colliders that touch, as one of them sees it.
/// The object is used again for the next contact: take from it what you need before the callback returns.
/// </summary>
public sealed class Contact
{
    private readonly Vector3[] points = new Vector3[2];

    /// <summary>The collider on the side whose callback is called.</summary>
    public Collider Own { get; internal set; } = null!;

    /// <summary>The collider that it touches. At the end of a contact it may have been destroyed already.</summary>
    public Collider Other { get; internal set; } = null!;

    /// <summary>The body that moves the other collider, if any does.</summary>
    public RigidBody? OtherBody => Other.Body;

    /// <summary>Where they touch: one point or two. When they part, where they last did.</summary>
    public ReadOnlySpan<Vector3> Points => points.AsSpan(0, PointCount);

    /// <summary>The direction in which the other collider pushes this one.</summary>
    public Vector3 Normal { get; internal set; }

    /// <summary>How fast this side ran into the other, measured at the first point before they pushed each other apart.</summary>
    public Vector3 RelativeVelocity { get; internal set; }

    internal int PointCount { get; set; }
    internal Vector3[] PointStore => points;
}
