using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;
using Solver = nkast.Aether.Physics2D.Dynamics.Joints;

namespace Engine;

/// <summary>
/// Connects the body of its object to another body, or to a fixed point in the world. At least one of them must not be kinematic.
/// Connected bodies don't collide with each other.
/// </summary>
public abstract class Joint : Component
{
    private Solver.Joint? solverJoint;
    private bool needsRebuild;
    private JointAnchors anchors;
    private int knownChangeCount;

    private Vector3 anchorThere; // the anchor in the space of the connected body, or of the world if there is none
    private float restAngle; // angle between the bodies when the joint was created or last reconnected, in radians

    /// <summary>The other body; null for a fixed point in the world.</summary>
    public RigidBody? ConnectedBody
    {
        get;
        set
        {
            field = value;
            if (Woken) Capture();
        }
    }

    /// <summary>The point at which the bodies are connected, in the local space of this object.</summary>
    public Vector3 Anchor
    {
        get;
        set
        {
            field = value;
            if (Woken) Capture();
        }
    }

    /// <summary>The body on this object, or on the nearest parent that has one; null if there is none.</summary>
    public RigidBody? Body { get; private set; }

    protected override void OnWake() => Capture();
    protected override void OnEnable() => World.Physics.Add(this);
    protected override void OnDisable() => World.Physics.Remove(this);

    /// <summary>Stores the current position and angle of the two bodies relative to each other.</summary>
    private void Capture()
    {
        Body = GetComponentInParent<RigidBody>();
        if (Body is null)
        {
            EngineLog.Warning($"{this} needs a RigidBody on its object or a parent.");
            return;
        }
        var angleThere = ConnectedBody is null ? 0 : PlanePose.Of(ConnectedBody.Transform).Angle;
        restAngle = Handedness * (PlanePose.Of(Body.Transform).Angle - angleThere);
        MoveAnchor();
    }

    /// <summary>Updates the point at which the other body is connected, after the size of a limb has changed. The angles stay.</summary>
    public void MoveAnchor()
    {
        var anchor = Transform.ToWorldPoint(Anchor);
        anchorThere = ConnectedBody is null ? anchor : ConnectedBody.Transform.FromWorld(anchor);
        RequestRebuild();
    }

    /// <summary>Rebuilds the joint before the next physics step.</summary>
    private protected void RequestRebuild() => needsRebuild = true;

    /// <summary>−1 if the object is mirrored, otherwise 1.</summary>
    private protected float Handedness => PlanePose.Flat(Transform.ToWorld).GetDeterminant() < 0 ? -1 : 1;

    /// <summary>The angle halfway between the limits, in radians in world space; 0 without limits.</summary>
    private protected virtual float MiddleAngle => 0;

    private protected abstract Solver.Joint Create(Body there, Body here, JointAnchors anchors);

    /// <summary>True if the load of the last step breaks the joint.</summary>
    private protected virtual bool Breaks(float force, float torque) => false;

    /// <summary>
    /// The anchor in the space of the connected body (There) and in that of the joint's own body (Here). Reference is the angle between the
    /// bodies, in radians, from which the limits of a hinge are measured.
    /// </summary>
    private protected readonly record struct JointAnchors(Vector2 There, Vector2 Here, float Reference)
    {
        public bool Near(JointAnchors other) =>
            Vector2.DistanceSquared(There, other.There) < 1e-8f && Vector2.DistanceSquared(Here, other.Here) < 1e-8f
            && MathF.Abs(Reference - other.Reference) < 1e-3f;
    }

    // --- For the physics ---

    internal bool Connects(RigidBody body) => ReferenceEquals(body, Body) || ReferenceEquals(body, ConnectedBody);

    /// <summary>Adds the joint to the solver or removes it, and rebuilds it if bodies were mirrored or resized.</summary>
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
        if (solverJoint is not null && !needsRebuild && now.Near(anchors)) return;
        RemoveFromSolver();
        needsRebuild = false;
        anchors = now;
        solverJoint = Create(there, Body.Simulated, anchors);
        World.Physics.Simulation.Add(solverJoint);
        Body.WakeUp();
        ConnectedBody?.WakeUp();
    }

    private JointAnchors Measure(Body there, Body here)
    {
        var anchor = InSpaceOf(Body!.Transform, Transform.ToWorldPoint(Anchor));
        var other = ConnectedBody is null
            ? anchorThere.ToVector2()
            : InSpaceOf(ConnectedBody.Transform, ConnectedBody.Transform.ToWorldPoint(anchorThere));
        var reference = Handedness * restAngle;
        // The bodies may have made full turns about each other. Adding these to the reference angle keeps them out of the limits.
        var fullTurns = MathF.Round((here.Rotation - there.Rotation - reference - MiddleAngle) / MathF.Tau);
        return new JointAnchors(other, anchor, reference + fullTurns * MathF.Tau);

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
/// Lets two bodies rotate about a common point. Limits are angles in degrees, relative to the pose in which the joint was created. If the
/// object is mirrored, the limits are mirrored, too.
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

    /// <summary>Torque of the friction that slows the rotation; 0 for none. A little friction lets a ragdoll come to rest.</summary>
    public float Resistance
    {
        get;
        set { field = value; RequestRebuild(); }
    }

    private protected override float MiddleAngle => UseLimits ? Handedness * (LowerLimit + UpperLimit) / 2 * Angles.ToRadians : 0;

    private protected override Solver.Joint Create(Body there, Body here, JointAnchors anchors)
    {
        var joint = new Solver.RevoluteJoint(there, here, anchors.There.ToAether(), anchors.Here.ToAether())
        {
            ReferenceAngle = anchors.Reference,
        };
        joint.MotorEnabled = Resistance > 0; // a motor with a target speed of 0 simulates friction
        joint.MaxMotorTorque = Resistance;
        if (!UseLimits) return joint;
        var (lower, upper) = (LowerLimit * Angles.ToRadians, UpperLimit * Angles.ToRadians);
        if (Handedness < 0) (lower, upper) = (-upper, -lower);
        joint.SetLimits(lower, upper);
        joint.LimitEnabled = true;
        return joint;
    }
}

/// <summary>Connects two bodies rigidly, in the pose in which the joint was created. The joint is destroyed when it breaks.</summary>
public sealed class WeldJoint : Joint
{
    /// <summary>Force above which the joint breaks. By default, it never does.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    /// <summary>Torque above which the joint breaks. By default, it never does.</summary>
    public float BreakTorque { get; set; } = float.PositiveInfinity;

    private protected override Solver.Joint Create(Body there, Body here, JointAnchors anchors) =>
        new Solver.WeldJoint(there, here, anchors.There.ToAether(), anchors.Here.ToAether()) { ReferenceAngle = anchors.Reference };

    private protected override bool Breaks(float force, float torque) => force > BreakForce || torque > BreakTorque;
}
