using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;
using Aether = nkast.Aether.Physics2D.Common;

namespace Engine;

/// <summary>What a force given to a body means.</summary>
public enum ForceMode
{
    /// <summary>Pushes throughout the coming step; the heavier, the less it matters.</summary>
    Force = 0,

    /// <summary>One blow; the heavier, the less it matters.</summary>
    Impulse = 1,

    /// <summary>One change of speed, whatever the mass.</summary>
    VelocityChange = 2,

    /// <summary>Speeds up throughout the coming step, whatever the mass.</summary>
    Acceleration = 5,
}

/// <summary>
/// How a fast body is kept from passing through things. All but Discrete stop it at the surface of what stands still
/// or is moved by its transform; they differ in name only.
/// </summary>
public enum CollisionDetection { Discrete, Continuous, ContinuousDynamic, ContinuousSpeculative }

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
/// always is. Whoever writes the transform moves the body there, with all bodies below it.
/// </para>
/// <para>
/// A kinematic body is moved by nothing but its transform, and pushes others out of its way.
/// Bodies may hang below each other; each goes its own way.
/// </para>
/// </summary>
public sealed class RigidBody : Component
{
    /// <summary>A transform that is off by less than this, in units or radians, has not been moved by anybody.</summary>
    private const float Slack = 1e-4f;

    /// <summary>A transform that moves a kinematic body faster than this, in units a second, has jumped; it pushes nobody.</summary>
    private const float FastestCarry = 40;

    // A body that for so many seconds has moved and turned by less than this, in units and radians, is calm.
    // One that is faster than this, or was pushed a moment ago, is lively.
    private const float TimeToCalm = 0.5f;
    private const float CalmMove = 0.03f;
    private const float CalmTurn = 0.1f;
    private const float LivelySpeed = 0.3f;
    private const float LivelyTime = 0.1f;

    internal readonly Body Simulated = new() { BodyType = BodyType.Dynamic };

    private float mass = 1;

    // How the mass lies in the body: its centre, and the inertia about it for each unit of mass.
    private Aether.Vector2 center;
    private float spread = 0.125f;

    // The pose at the beginning of the last step, the one that the transform was last made to show, and its version then.
    private PlanePose before;
    private PlanePose shown;
    private int shownAt;
    private bool followed;
    private PlanePose calmAt;
    private float calmTime;

    public RigidBody() => Simulated.Tag = this;

    /// <summary>Moved by its transform, not by forces. A body that changes over starts at rest.</summary>
    public bool Kinematic
    {
        get => Simulated.BodyType == BodyType.Kinematic;
        set
        {
            if (Kinematic == value) return;
            Simulated.BodyType = value ? BodyType.Kinematic : BodyType.Dynamic;
            Halt();
            followed = false;
            if (value) return;
            FitMass();
            if (Live) StartHere();
        }
    }

    /// <summary>Units a second. That of a kinematic body follows from how its transform moves.</summary>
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

    /// <summary>The same for the turning.</summary>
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

    public CollisionDetection CollisionDetection { get; set; }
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
            if (Kinematic || !Live) return Transform.Position;
            Adopt();
            return new Vector3(Exact.Position, Transform.Position.Z);
        }
        set
        {
            World.Physics.MoveAlone(this, value, null);
            if (!Kinematic && Live) JumpTo(Exact with { Position = value.ToVector2() });
        }
    }

    /// <summary>How the body is turned. Setting it turns this body alone, as with <see cref="Position"/>.</summary>
    public Quaternion Rotation
    {
        get
        {
            if (Kinematic || !Live) return Transform.Rotation;
            Adopt();
            return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Exact.Angle - shown.Angle) * Transform.Rotation;
        }
        set
        {
            World.Physics.MoveAlone(this, null, value);
            if (!Kinematic && Live) JumpTo(Exact with { Angle = shown.Angle });
        }
    }

    public bool Sleeping => !Simulated.Awake;
    public void Sleep() => Simulated.Awake = false;

    public void WakeUp()
    {
        Simulated.Awake = true;
        calmTime = -LivelyTime;
    }

    public void AddForce(Vector3 force, ForceMode mode = ForceMode.Force)
    {
        if (Kinematic || force == Vector3.Zero) return;
        WakeUp();
        var push = force.ToAether() * MassIn(mode);
        if (Lasts(mode)) Simulated.ApplyForce(push);
        else Simulated.ApplyLinearImpulse(push);
    }

    /// <summary>A force that also turns the body when it does not aim at its centre of mass.</summary>
    public void AddForceAtPoint(Vector3 force, Vector3 point, ForceMode mode = ForceMode.Force)
    {
        if (Kinematic || force == Vector3.Zero) return;
        WakeUp();
        var push = force.ToAether() * MassIn(mode);
        if (Lasts(mode)) Simulated.ApplyForce(push, point.ToAether());
        else Simulated.ApplyLinearImpulse(push, point.ToAether());
    }

    /// <summary>Turns the body counter-clockwise. As a change of velocity or an acceleration it is in degrees.</summary>
    public void AddTorque(float torque, ForceMode mode = ForceMode.Force)
    {
        if (Kinematic || torque == 0) return;
        WakeUp();
        if (mode is ForceMode.VelocityChange or ForceMode.Acceleration) torque *= Angles.ToRadians * mass * spread;
        if (Lasts(mode)) Simulated.ApplyTorque(torque);
        else Simulated.ApplyAngularImpulse(torque);
    }

    private static bool Lasts(ForceMode mode) => mode is ForceMode.Force or ForceMode.Acceleration;

    private float MassIn(ForceMode mode) => mode is ForceMode.VelocityChange or ForceMode.Acceleration ? mass : 1;

    /// <summary>How fast the body moves at a point of the world, its turning included.</summary>
    public Vector3 PointVelocity(Vector3 point) => Simulated.GetLinearVelocityFromWorldPoint(point.ToAether()).ToVector3();

    protected override void OnEnable()
    {
        World.Physics.Add(this);
        followed = false;
        StartHere();
    }

    protected override void OnDisable()
    {
        World.Physics.Remove(this);
        Halt();
    }

    // --- Between the transform and the solver ---

    /// <summary>How often somebody has moved, turned or reshaped this body from outside.</summary>
    internal int Disturbances { get; private set; }

    /// <summary>Velocity and turning when the last step began: what a blow is measured by.</summary>
    internal (Vector2 Velocity, float Turning) Arrival { get; private set; }

    internal bool InPlay => Live && !Destroyed;

    /// <summary>How many transforms lie above, and which body it was to come into play: the order in which bodies are served.</summary>
    internal int Depth { get; private set; }
    internal int Number { get; set; }

    /// <summary>Calm for a while, and not asleep yet.</summary>
    internal bool IsCalm => calmTime > TimeToCalm && !Kinematic && Simulated.Awake;

    internal bool IsLively => calmTime < 0 || Simulated.LinearVelocity.LengthSquared() > LivelySpeed * LivelySpeed;

    /// <summary>The last round in which <see cref="Rest"/> has looked at this body.</summary>
    internal int RestRound { get; set; }

    internal void FindDepth()
    {
        Depth = 0;
        for (var above = Transform.Parent; above is not null; above = above.Parent) Depth++;
    }

    private PlanePose Exact => new(Simulated.Position.ToVector2(), Simulated.Rotation);

    /// <summary>The speed at a point when the last step began.</summary>
    internal Vector2 ArrivalAt(Vector2 point)
    {
        var arm = point - Simulated.WorldCenter.ToVector2();
        return Arrival.Velocity + new Vector2(-arm.Y, arm.X) * Arrival.Turning;
    }

    /// <summary>Takes over what others did to the transform since it was last shown here. What they left alone stays exact.</summary>
    internal void Adopt()
    {
        if (Kinematic || Transform.Version == shownAt) return;
        var now = PlanePose.Of(Transform).CountedFrom(shown.Angle);
        var moved = Vector2.DistanceSquared(now.Position, shown.Position) > Slack * Slack;
        var turned = MathF.Abs(now.Angle - shown.Angle) > Slack;
        shownAt = Transform.Version;
        Disturbances++;
        if (!moved && !turned) return;
        shown = now;
        var exact = Exact;
        JumpTo(new PlanePose(moved ? now.Position : exact.Position, turned ? now.Angle : exact.Angle));
    }

    /// <summary>Puts the body somewhere else without gliding there.</summary>
    private void JumpTo(PlanePose pose)
    {
        var exact = Exact;
        before = new PlanePose(
            pose.Position == exact.Position ? before.Position : pose.Position,
            pose.Angle == exact.Angle ? before.Angle : pose.Angle);
        Place(pose);
        WakeUp();
        Disturbances++;
    }

    private void Place(PlanePose pose)
    {
        var position = pose.Position.ToAether();
        Simulated.SetTransformIgnoreContacts(ref position, pose.Angle);
    }

    private void StartHere()
    {
        before = shown = PlanePose.Of(Transform);
        shownAt = Transform.Version;
        Place(shown);
        Disturbances++;
    }

    private void Halt()
    {
        Simulated.LinearVelocity = default;
        Simulated.AngularVelocity = 0;
    }

    internal void BeginStep(float step)
    {
        if (Kinematic) FollowTransform(step);
        else if (Simulated.Awake)
        {
            before = Exact;
            if (FreezeX || FreezeY) Simulated.LinearVelocity = Unfrozen(Simulated.LinearVelocity);
        }
        Arrival = (Simulated.LinearVelocity.ToVector2(), Simulated.AngularVelocity);
    }

    private Aether.Vector2 Unfrozen(Aether.Vector2 velocity) => new(FreezeX ? 0 : velocity.X, FreezeY ? 0 : velocity.Y);

    /// <summary>Sends a kinematic body to where its transform is by now, so that those whom it meets feel it move.</summary>
    private void FollowTransform(float step)
    {
        if (Simulated.FixtureList.Count == 0 && Simulated.JointList is null)
        {
            followed = false; // nobody can feel it
            return;
        }
        if (followed && Transform.Version == shownAt)
        {
            Halt();
            return;
        }
        var exact = Exact;
        var target = PlanePose.Of(Transform).CountedFrom(exact.Angle);
        var way = target.Position - exact.Position;
        if (followed && way.Length() < FastestCarry * step)
        {
            Simulated.LinearVelocity = (way / step).ToAether();
            Simulated.AngularVelocity = (target.Angle - exact.Angle) / step;
        }
        else
        {
            Halt();
            Place(target);
        }
        followed = true;
        shownAt = Transform.Version;
    }

    /// <summary>From where to where the last step moved the body.</summary>
    internal (PlanePose From, PlanePose To) LastWay => (before, Exact);

    /// <summary>Takes back the last step from a share of its way on.</summary>
    internal void StopAt(float share) => Place(PlanePose.Lerp(before, Exact, share));

    internal void EndStep(float step)
    {
        if (Kinematic) return;
        CountCalm(step);
        if ((FreezeX || FreezeY) && Simulated.Awake) HoldFrozen();
        ShowExact();
    }

    /// <summary>What counts is where it gets to: squeezed limbs twitch without going anywhere.</summary>
    private void CountCalm(float step)
    {
        if (!Simulated.Awake)
        {
            calmTime = 0;
            return;
        }
        var exact = Exact;
        calmTime += step;
        if (Vector2.DistanceSquared(exact.Position, calmAt.Position) < CalmMove * CalmMove && MathF.Abs(exact.Angle - calmAt.Angle) < CalmTurn) return;
        calmAt = exact;
        calmTime = MathF.Min(calmTime, 0);
    }

    private void HoldFrozen()
    {
        var exact = Exact;
        var held = new Vector2(FreezeX ? before.Position.X : exact.Position.X, FreezeY ? before.Position.Y : exact.Position.Y);
        if (held != exact.Position) Place(exact with { Position = held });
        Simulated.LinearVelocity = Unfrozen(Simulated.LinearVelocity);
    }

    /// <summary>Makes the transform show where the body really is.</summary>
    internal void ShowExact() => Show(Exact);

    /// <summary>Makes the transform show what a frame between two steps should.</summary>
    internal void ShowBetween(float share) => Show(Interpolation switch
    {
        Interpolation.Interpolate => PlanePose.Lerp(before, Exact, share),
        Interpolation.Extrapolate => PlanePose.Lerp(before, Exact, 1 + share),
        _ => Exact,
    });

    /// <summary>Shows again what was shown, after something above has moved that should not carry this body along.</summary>
    internal void ShowAgain() => Show(shown);

    private void Show(PlanePose pose)
    {
        if (Kinematic || pose == shown && Transform.Version == shownAt) return;
        pose.Give(Transform);
        _ = Transform.ToWorld; // from here on the version tells when somebody moves it
        shown = pose;
        shownAt = Transform.Version;
    }

    // --- Mass ---

    /// <summary>Learns from the shapes how the mass is spread. Without any, it stays as it was.</summary>
    internal void FitMass()
    {
        if (Kinematic) return;
        Simulated.ResetMassData();
        var ofShapes = Simulated.Mass;
        var inertia = Simulated.Inertia / ofShapes - Simulated.LocalCenter.LengthSquared();
        if (Simulated.FixtureList.Count > 0 && inertia > 0)
        {
            center = Simulated.LocalCenter;
            spread = inertia;
        }
        ApplyMass();
    }

    private void ApplyMass()
    {
        if (Kinematic) return;
        Simulated.Mass = mass;
        Simulated.LocalCenter = center;
        Simulated.Inertia = mass * (spread + center.LengthSquared());
    }
}
