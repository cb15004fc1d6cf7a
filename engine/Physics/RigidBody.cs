using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>What a force given to a body means.</summary>
public enum ForceMode
{
    /// <summary>A force throughout the coming step; the heavier the body, the less it speeds up.</summary>
    Force = 0,

    /// <summary>One blow; the heavier the body, the less speed it gets.</summary>
    Impulse = 1,

    /// <summary>One change of speed, whatever the mass.</summary>
    VelocityChange = 2,

    /// <summary>Speeds up throughout the coming step, whatever the mass.</summary>
    Acceleration = 5,
}

/// <summary>How a body is drawn in frames that fall between two physics steps.</summary>
public enum Interpolation
{
    /// <summary>Where the last step left it.</summary>
    None,

    /// <summary>On its way from the step before to the last one: smooth, and one step late.</summary>
    Interpolate,

    /// <summary>Ahead of the last step, where it will be if nothing stops it.</summary>
    Extrapolate,
}

/// <summary>
/// Lets the physics move this object, in the plane of play. The colliders on it and below it, down to the next body, are its shape.
/// <para>
/// The transform shows where the body is drawn; in physics steps and contact callbacks it is exact, and <see cref="Position"/>
/// always is. Writing the transform moves the body, with all bodies below it.
/// </para>
/// <para>
/// A kinematic body is moved by nothing but its transform, and pushes others out of its way.
/// Bodies may be below each other in the tree; each moves by itself.
/// </para>
/// </summary>
public sealed partial class RigidBody : Component
{
    internal readonly Body Simulated = new() { BodyType = BodyType.Dynamic };

    private float mass = 1;

    public RigidBody() => Simulated.Tag = this;

    /// <summary>Moved by its transform, not by forces. A body that changes over starts at rest.</summary>
    public bool Kinematic
    {
        get => Simulated.BodyType == BodyType.Kinematic;
        set
        {
            if (Kinematic == value) return;
            Simulated.BodyType = value ? BodyType.Kinematic : BodyType.Dynamic;
            StopMotion();
            hasFollowed = false;
            if (value) return;
            FitMass();
            if (IsSimulated) StartAtTransform();
        }
    }

    /// <summary>Units a second. That of a kinematic body follows from how its transform moves, if it has colliders or joints.</summary>
    public Vector3 Velocity
    {
        get => Simulated.LinearVelocity.ToVector3();
        set
        {
            if (Kinematic) return;
            Simulated.LinearVelocity = value.ToAether();
            if (value != Vector3.Zero) WakeUp();
        }
    }

    /// <summary>Degrees a second about the z axis; counter-clockwise is positive.</summary>
    public float AngularVelocity
    {
        get => Simulated.AngularVelocity * Angles.ToDegrees;
        set
        {
            if (Kinematic) return;
            Simulated.AngularVelocity = value * Angles.ToRadians;
            if (value != 0) WakeUp();
        }
    }

    public float Mass
    {
        get => mass;
        set
        {
            if (mass == value) return;
            if (!(value > 0)) throw new ArgumentOutOfRangeException(nameof(value), value, "A body weighs something.");
            mass = value;
            ApplyMass();
        }
    }

    /// <summary>Each step leaves the share 1 − Drag × step of the velocity.</summary>
    public float Drag
    {
        get => Simulated.LinearDamping;
        set => Simulated.LinearDamping = value;
    }

    /// <summary>The same for <see cref="AngularVelocity"/>.</summary>
    public float AngularDrag
    {
        get => Simulated.AngularDamping;
        set => Simulated.AngularDamping = value;
    }

    public bool UseGravity
    {
        get => !Simulated.IgnoreGravity;
        set
        {
            Simulated.IgnoreGravity = !value;
            WakeUp();
        }
    }

    /// <summary>Off: all colliders of this body are as if they were switched off.</summary>
    public bool DetectCollisions { get; set; } = true;

    /// <summary>However fast it is, it never passes through what stands still or is moved by its transform.</summary>
    public bool StopsAtSurfaces { get; set; }

    public Interpolation Interpolation { get; set; }

    public bool FreezeRotation
    {
        get => Simulated.FixedRotation;
        set
        {
            if (FreezeRotation == value) return;
            Simulated.FixedRotation = value;
            Simulated.AngularVelocity = 0;
            FitMass();
        }
    }

    public bool FreezeX { get; set; }
    public bool FreezeY { get; set; }

    /// <summary>
    /// Where the body is. Setting it moves this body alone: bodies below it stay where they are, unless they are kinematic.
    /// </summary>
    public Vector3 Position
    {
        get
        {
            if (Kinematic || !IsSimulated) return Transform.Position;
            ReadTransform();
            return new Vector3(ExactPose.Position, Transform.Position.Z);
        }
        set
        {
            World.Physics.MoveAlone(this, value, null);
            if (!Kinematic && IsSimulated) JumpTo(ExactPose with { Position = value.ToVector2() });
        }
    }

    /// <summary>How the body is turned. Setting it turns this body alone, as with <see cref="Position"/>.</summary>
    public Quaternion Rotation
    {
        get
        {
            if (Kinematic || !IsSimulated) return Transform.Rotation;
            ReadTransform();
            return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, ExactPose.Angle - shownPose.Angle) * Transform.Rotation;
        }
        set
        {
            World.Physics.MoveAlone(this, null, value);
            if (!Kinematic && IsSimulated) JumpTo(ExactPose with { Angle = shownPose.Angle });
        }
    }

    public bool Sleeping => !Simulated.Awake;
    public void Sleep() => Simulated.Awake = false;

    public void WakeUp()
    {
        Simulated.Awake = true;
        Stillness.Reset();
    }

    public void AddForce(Vector3 force, ForceMode mode = ForceMode.Force)
    {
        if (Kinematic || force == Vector3.Zero) return;
        WakeUp();
        var push = force.ToAether() * MassFactor(mode);
        if (IsContinuous(mode)) Simulated.ApplyForce(push);
        else Simulated.ApplyLinearImpulse(push);
    }

    /// <summary>A force that also turns the body when it does not aim at its centre of mass.</summary>
    public void AddForceAtPoint(Vector3 force, Vector3 point, ForceMode mode = ForceMode.Force)
    {
        if (Kinematic || force == Vector3.Zero) return;
        WakeUp();
        var push = force.ToAether() * MassFactor(mode);
        if (IsContinuous(mode)) Simulated.ApplyForce(push, point.ToAether());
        else Simulated.ApplyLinearImpulse(push, point.ToAether());
    }

    /// <summary>Turns the body counter-clockwise. As a change of velocity or an acceleration it is in degrees.</summary>
    public void AddTorque(float torque, ForceMode mode = ForceMode.Force)
    {
        if (Kinematic || torque == 0) return;
        WakeUp();
        if (mode is ForceMode.VelocityChange or ForceMode.Acceleration) torque *= Angles.ToRadians * mass * inertiaPerMass;
        if (IsContinuous(mode)) Simulated.ApplyTorque(torque);
        else Simulated.ApplyAngularImpulse(torque);
    }

    private static bool IsContinuous(ForceMode mode) => mode is ForceMode.Force or ForceMode.Acceleration;

    private float MassFactor(ForceMode mode) => mode is ForceMode.VelocityChange or ForceMode.Acceleration ? mass : 1;

    /// <summary>How fast the body moves at a point of the world, its turning included.</summary>
    public Vector3 PointVelocity(Vector3 point) => Simulated.GetLinearVelocityFromWorldPoint(point.ToAether()).ToVector3();

    protected override void OnEnable()
    {
        World.Physics.Add(this);
        hasFollowed = false;
        StartAtTransform();
    }

    protected override void OnDisable()
    {
        World.Physics.Remove(this);
        StopMotion();
    }
}
