using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;
using Solver = nkast.Aether.Physics2D.Dynamics.Joints;

namespace Engine;

/// <summary>
/// Ties the body of its object to another body, or to its place in the world. It holds while at least one of the two is not kinematic.
/// Bodies that are tied to each other do not touch.
/// </summary>
public abstract class Joint : Component
{
    private Solver.Joint? solverJoint;
    private bool needsRebuild;
    private Tie tie;
    private int knownChangeCount;

    // Where the anchor lay on the connected object, and how the two were turned against each other, when the joint woke.
    private Vector3 anchorThere;
    private float restAngle;

    /// <summary>The other body; null ties this one to its place in the world.</summary>
    public RigidBody? ConnectedBody
    {
        get;
        set
        {
            field = value;
            if (Woken) Capture();
        }
    }

    /// <summary>Where they are tied, in this object's own space.</summary>
    public Vector3 Anchor
    {
        get;
        set
        {
            field = value;
            if (Woken) Capture();
        }
    }

    /// <summary>The body that this joint holds: the one on its object, or the nearest above.</summary>
    public RigidBody? Body { get; private set; }

    protected override void OnWake() => Capture();
    protected override void OnEnable() => World.Physics.Add(this);
    protected override void OnDisable() => World.Physics.Remove(this);

    /// <summary>Stores how the two bodies lie relative to each other now.</summary>
    private void Capture()
    {
        Body = GetComponentInParent<RigidBody>();
        if (Body is null)
        {
            EngineLog.Warning($"{this} has no body to hold.");
            return;
        }
        var angleThere = ConnectedBody is null ? 0 : PlanePose.Of(ConnectedBody.Transform).Angle;
        restAngle = Handedness * (PlanePose.Of(Body.Transform).Angle - angleThere);
        MoveAnchor();
    }

    /// <summary>Ties the other body where the anchor lies on it now, as when a limb has grown. The angles stay.</summary>
    public void MoveAnchor()
    {
        var anchor = Transform.ToWorldPoint(Anchor);
        anchorThere = ConnectedBody is null ? anchor : ConnectedBody.Transform.FromWorld(anchor);
        RequestRebuild();
    }

    /// <summary>Has the joint made anew before the next step.</summary>
    private protected void RequestRebuild() => needsRebuild = true;

    /// <summary>−1 while the object is mirrored in the plane, else 1.</summary>
    private protected float Handedness => PlanePose.Flat(Transform.ToWorld).GetDeterminant() < 0 ? -1 : 1;

    /// <summary>The middle of the angles that the joint allows, in radians, as it turns in the world.</summary>
    private protected virtual float MiddleAngle => 0;

    private protected abstract Solver.Joint Create(Body there, Body here, Tie tie);

    /// <summary>True if the load of the last step breaks the joint.</summary>
    private protected virtual bool Breaks(float force, float torque) => false;

    /// <summary>The anchors in the spaces of both bodies, and their angle to each other that counts as 0.</summary>
    private protected readonly record struct Tie(Vector2 There, Vector2 Here, float Reference)
    {
        public bool Near(Tie other) =>
            Vector2.DistanceSquared(There, other.There) < 1e-8f && Vector2.DistanceSquared(Here, other.Here) < 1e-8f
            && MathF.Abs(Reference - other.Reference) < 1e-3f;
    }

    // --- For the physics ---

    internal bool Connects(RigidBody body) => ReferenceEquals(body, Body) || ReferenceEquals(body, ConnectedBody);

    /// <summary>Adds the joint to the solver's world or removes it, and rebuilds it after bodies were mirrored or resized.</summary>
    internal void UpdateSolver()
    {
        var holds = IsLive && !Destroyed && Body is { IsSimulated: true }
            && (ConnectedBody is null || ConnectedBody.IsSimulated)
            && (!Body.Kinematic || ConnectedBody is { Kinematic: false });
        if (!holds)
        {
            RemoveFromSolver();
            return;
        }
        var disturbances = Body!.ChangeCount + (ConnectedBody?.ChangeCount ?? 0);
        if (solverJoint is not null && !needsRebuild && disturbances == knownChangeCount) return;
        knownChangeCount = disturbances;
        var there = ConnectedBody?.Simulated ?? World.Physics.WorldAnchor;
        var now = Measure(there, Body.Simulated);
        if (solverJoint is not null && !needsRebuild && now.Near(tie)) return;
        RemoveFromSolver();
        needsRebuild = false;
        tie = now;
        solverJoint = Create(there, Body.Simulated, tie);
        World.Physics.Simulation.Add(solverJoint);
        Body.WakeUp();
        ConnectedBody?.WakeUp();
    }

    private Tie Measure(Body there, Body here)
    {
        var anchor = InSpaceOf(Body!.Transform, Transform.ToWorldPoint(Anchor));
        var other = ConnectedBody is null ? anchorThere.ToVector2() : InSpaceOf(ConnectedBody.Transform, ConnectedBody.Transform.ToWorldPoint(anchorThere));
        var reference = Handedness * restAngle;
        // Either body may have made full turns of its own; they do not count.
        var fullTurns = MathF.Round((here.Rotation - there.Rotation - reference - MiddleAngle) / MathF.Tau);
        return new Tie(other, anchor, reference + fullTurns * MathF.Tau);

        static Vector2 InSpaceOf(Transform transform, Vector3 point)
        {
            Matrix3x2.Invert(PlanePose.FrameOf(transform), out var toSpace);
            return Vector2.Transform(point.ToVector2(), toSpace);
        }
    }

    internal void RemoveFromSolver()
    {
        if (solverJoint is null) return;
        World.Physics.Simulation.Remove(solverJoint);
        solverJoint = null;
    }

    internal void BreakIfOverloaded(float step)
    {
        if (solverJoint is null) return;
        if (Breaks(solverJoint.GetReactionForce(1 / step).Length(), MathF.Abs(solverJoint.GetReactionTorque(1 / step)))) Destroy();
    }
}

/// <summary>
/// Lets two bodies turn about a common point. The angle is that of this object against the connected body, in degrees;
/// it is 0 in the pose in which the joint woke. The limits turn round with the character: while the object is mirrored
/// (half a turn about the vertical axis, or a mirrored scale), they hold the other way.
/// </summary>
public sealed class HingeJoint : Joint
{
    public bool UseLimits
    {
        get;
        set { field = value; RequestRebuild(); }
    }

    public float LowerLimit
    {
        get;
        set { field = value; RequestRebuild(); }
    }

    public float UpperLimit
    {
        get;
        set { field = value; RequestRebuild(); }
    }

    /// <summary>The torque with which the hinge resists turning. A little of it lets a limp figure come to rest.</summary>
    public float Resistance
    {
        get;
        set { field = value; RequestRebuild(); }
    }

    private protected override float MiddleAngle => UseLimits ? Handedness * (LowerLimit + UpperLimit) / 2 * Angles.ToRadians : 0;

    private protected override Solver.Joint Create(Body there, Body here, Tie tie)
    {
        var joint = new Solver.RevoluteJoint(there, here, tie.There.ToAether(), tie.Here.ToAether()) { ReferenceAngle = tie.Reference };
        joint.MotorEnabled = Resistance > 0; // a motor with a target speed of 0
        joint.MaxMotorTorque = Resistance;
        if (!UseLimits) return joint;
        var (lower, upper) = (LowerLimit * Angles.ToRadians, UpperLimit * Angles.ToRadians);
        if (Handedness < 0) (lower, upper) = (-upper, -lower);
        joint.SetLimits(lower, upper);
        joint.LimitEnabled = true;
        return joint;
    }
}

/// <summary>Holds two bodies together as they are when it wakes. A weld that breaks destroys itself.</summary>
public sealed class WeldJoint : Joint
{
    /// <summary>The force that breaks it; none by default.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    /// <summary>The torque that breaks it; none by default.</summary>
    public float BreakTorque { get; set; } = float.PositiveInfinity;

    private protected override Solver.Joint Create(Body there, Body here, Tie tie) =>
        new Solver.WeldJoint(there, here, tie.There.ToAether(), tie.Here.ToAether()) { ReferenceAngle = tie.Reference };

    private protected override bool Breaks(float force, float torque) => force > BreakForce || torque > BreakTorque;
}
