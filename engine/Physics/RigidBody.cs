using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>How a force changes the velocity of a body.</summary>
public enum ForceMode
{
    /// <summary>A force during the next physics step. Heavier bodies accelerate less.</summary>
    Force = 0,

    /// <summary>A sudden hit. Heavier bodies get less velocity.</summary>
    Impulse = 1,

    /// <summary>A sudden change of velocity, independent of the mass.</summary>
    VelocityChange = 2,

    /// <summary>An acceleration during the next physics step, independent of the mass.</summary>
    Acceleration = 5,
}

/// <summary>How the pose of a body is chosen in frames between two physics steps.</summary>
public enum Interpolation
{
    /// <summary>Draws the body in its pose after the last step.</summary>
    None,

    /// <summary>Draws the body between its poses after the last two steps: smooth, but one step late.</summary>
    Interpolate,
}

/// <summary>
/// Moves its object by physics in the xy plane. Its shape consists of the colliders on this object and its children, except those that
/// belong to another body below it.
/// <para>
/// In physics steps and contact callbacks, the transform has the simulated pose; in frames, the one to draw, which may be interpolated.
/// <see cref="Position"/> is always the simulated one. Changing the transform moves the body and all bodies below it.
/// </para>
/// <para>
/// A kinematic body is moved only by its transform, and pushes others away. Bodies can be below each other in the hierarchy, but move
/// independently.
/// </para>
/// </summary>
public sealed partial class RigidBody : Component
{
    internal readonly Body Simulated = new() { BodyType = BodyType.Dynamic };

    private float mass = 1;

    public RigidBody() => Simulated.Tag = this;

    /// <summary>True if the body is moved by its transform, not by forces. Changing this stops the body.</summary>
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

    /// <summary>
    /// Velocity in units per second. For a kinematic body with colliders or joints, it is calculated from the movement of the transform.
    /// </summary>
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

    /// <summary>Rotation speed in degrees per second about the z axis; positive is counter-clockwise.</summary>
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
            if (!(value > 0)) throw new ArgumentOutOfRangeException(nameof(value), value, "The mass must be above 0.");
            mass = value;
            ApplyMass();
        }
    }

    /// <summary>Air resistance: each physics step multiplies the velocity by 1 − Drag × PhysicsStep.</summary>
    public float Drag
    {
        get => Simulated.LinearDamping;
        set => Simulated.LinearDamping = value;
    }

    /// <summary>Resistance against rotation: each physics step multiplies the angular velocity by 1 − AngularDrag × PhysicsStep.</summary>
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

    /// <summary>False disables all colliders of this body.</summary>
    public bool DetectCollisions { get; set; } = true;

    /// <summary>True to keep a fast body from passing through static and kinematic colliders.</summary>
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

    /// <summary>
    /// The position in the simulation, not the interpolated one that is drawn. Setting it moves only this body: others below it in the
    /// hierarchy stay where they are, unless they are kinematic.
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

    /// <summary>
    /// The rotation in the simulation, not the interpolated one that is drawn. Setting it rotates only this body: others below it in the
    /// hierarchy stay as they are, unless they are kinematic.
    /// </summary>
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
        RestDetector.Reset();
    }

    public void AddForce(Vector3 force, ForceMode mode = ForceMode.Force)
    {
        if (Kinematic || force == Vector3.Zero) return;
        WakeUp();
        var push = force.ToAether() * (mode is ForceMode.VelocityChange or ForceMode.Acceleration ? mass : 1);
        if (mode is ForceMode.Force or ForceMode.Acceleration) Simulated.ApplyForce(push);
        else Simulated.ApplyLinearImpulse(push);
    }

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
