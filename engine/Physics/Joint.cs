using System.Numerics;

namespace Engine;

/// <summary>Ties the body of its object to another body, or to the world.</summary>
public abstract class Joint : Component
{
    /// <summary>The other body; none ties to the place in the world.</summary>
    public RigidBody? ConnectedBody { get; set; }

    /// <summary>Where they are tied, in this object's own space.</summary>
    public Vector3 Anchor { get; set; }
}

/// <summary>
/// Lets two bodies turn about a common point. The angle is that of this object against the connected body, in degrees;
/// it is 0 in the pose in which the joint woke. Limits turn round by themselves when the objects are mirrored
/// (half a turn about the vertical axis, or a mirrored scale).
/// </summary>
public sealed class HingeJoint : Joint
{
    public bool UseLimits { get; set; }
    public float LowerLimit { get; set; }
    public float UpperLimit { get; set; }

    /// <summary>Turns the limits round, for characters that face the other way without their objects being mirrored.</summary>
    public bool Mirrored { get; set; }
}

/// <summary>Holds two bodies together as they are when it wakes. A weld that breaks destroys itself.</summary>
public sealed class WeldJoint : Joint
{
    /// <summary>The force that tears it; infinite by default.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    /// <summary>The torque that tears it; infinite by default.</summary>
    public float BreakTorque { get; set; } = float.PositiveInfinity;
}
