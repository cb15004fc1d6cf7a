using System.Numerics;
using Aether = nkast.Aether.Physics2D.Common;

namespace Engine;

/// <remarks>
/// Synchronises the transform with the solver. The solver's pose is the true one; the transform shows it, exactly in physics steps and
/// between two steps in frames. If the transform differs from what was last written to it, game code has moved it.
/// </remarks>
public sealed partial class RigidBody
{
    /// <summary>A transform that differs by less than this, in units or radians, has not been moved by game code.</summary>
    private const float Slack = 1e-4f;

    /// <summary>
    /// A kinematic body whose transform moves faster than this, in units a second, has jumped, and pushes nothing on the way.
    /// </summary>
    private const float FastestCarry = 40;

    // The pose at the beginning of the last step, the one that the transform was last made to show, and its version then.
    private PlanePose before;
    private PlanePose shown;
    private int shownAt;
    private bool followed;

    /// <summary>Counts how often game code has moved, turned or reshaped this body.</summary>
    internal int Disturbances { get; private set; }

    /// <summary>Velocity and angular velocity at the beginning of the last step, by which the strength of an impact is measured.</summary>
    internal (Vector2 Velocity, float Turning) Arrival { get; private set; }

    internal bool InPlay => Live && !Destroyed;

    /// <summary>
    /// The number of transforms above, and a number in the order in which bodies were enabled. Bodies are processed by both.
    /// </summary>
    internal int Depth { get; private set; }
    internal int Number { get; set; }

    internal void FindDepth() => Depth = Transform.Depth;

    /// <summary>How still the body has been, for <see cref="Rest"/>.</summary>
    internal Calmness Calmness;

    private PlanePose Exact => new(Simulated.Position.ToVector2(), Simulated.Rotation);

    /// <summary>The speed at a point when the last step began.</summary>
    internal Vector2 ArrivalAt(Vector2 point)
    {
        var arm = point - Simulated.WorldCenter.ToVector2();
        return Arrival.Velocity + new Vector2(-arm.Y, arm.X) * Arrival.Turning;
    }

    /// <summary>
    /// Takes over changes of the transform since it was last written. A position or an angle that was left alone stays exact.
    /// </summary>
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

    /// <summary>Moves the body to another place at once, without interpolation on the way.</summary>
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

    /// <summary>Gives a kinematic body the velocity with which it reaches its transform in this step, so that it pushes others.</summary>
    private void FollowTransform(float step)
    {
        if (Simulated.FixtureList.Count == 0 && Simulated.JointList is null)
        {
            followed = false; // it has nothing to push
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

    /// <summary>The poses before and after the last step.</summary>
    internal (PlanePose From, PlanePose To) LastWay => (before, Exact);

    /// <summary>Puts the body back to where it was after a share of its way in the last step.</summary>
    internal void StopAt(float share) => Place(PlanePose.Lerp(before, Exact, share));

    internal void EndStep(float step)
    {
        if (Kinematic) return;
        Calmness.Watch(this, Exact, step);
        if ((FreezeX || FreezeY) && Simulated.Awake) HoldFrozen();
        ShowExact();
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

    /// <summary>Writes the shown pose again, after something above has moved that should not carry this body along.</summary>
    internal void ShowAgain() => Show(shown);

    private void Show(PlanePose pose)
    {
        if (Kinematic || pose == shown && Transform.Version == shownAt) return;
        pose.Give(Transform);
        _ = Transform.ToWorld; // so that the next move increments the version
        shown = pose;
        shownAt = Transform.Version;
    }

    // --- Mass ---

    // How the mass lies in the body: its centre, and the inertia about it for each unit of mass.
    private Aether.Vector2 center;
    private float spread = 0.125f;

    /// <summary>Computes from the shapes how the mass is spread. Without shapes, it stays as it was.</summary>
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
