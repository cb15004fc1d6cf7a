using System.Numerics;
using Aether = nkast.Aether.Physics2D.Common;

namespace Engine;

/// <remarks>
/// Synchronises the transform with the solver. In physics steps, the transform has the simulated pose; in frames, the pose to draw. Each
/// pose that is written to the transform is also stored. If the transform differs from it later, game code has moved the object, and the
/// solver's body follows.
/// </remarks>
public sealed partial class RigidBody
{
    /// <summary>Differences below this, in units or radians, are rounding errors of the transform, not changes by game code.</summary>
    private const float Slack = 1e-4f;

    /// <summary>
    /// Speed in units per second above which a kinematic body counts as teleported, and doesn't push other bodies on its path.
    /// </summary>
    private const float FastestCarry = 40;

    private PlanePose previousPose; // the pose at the start of the last physics step
    private PlanePose shownPose; // the pose that was last written to the transform
    private int shownVersion; // Transform.Version when shownPose was last up to date; another version means that the transform has changed
    private bool hasFollowed;

    /// <summary>A number that changes when joints of this body must be checked again, for example after game code has moved it.</summary>
    internal int ChangeCount { get; private set; }

    /// <summary>Velocity and angular velocity at the start of the last step, to measure the strength of an impact.</summary>
    internal (Vector2 Velocity, float Turning) VelocityBeforeStep { get; private set; }

    internal bool IsSimulated => IsLive && !Destroyed;

    /// <summary>Number of parents of the transform. Bodies are sorted by it.</summary>
    internal int Depth { get; private set; }
    /// <summary>Number of the body, in the order in which bodies were enabled. Bodies with an equal Depth are sorted by it.</summary>
    internal int Number { get; set; }

    internal void FindDepth() => Depth = Transform.Depth;

    /// <summary>Measures whether the body has come to rest, for <see cref="SleepSystem"/>.</summary>
    internal RestDetector RestDetector;

    private PlanePose ExactPose => new(Simulated.Position.ToVector2(), Simulated.Rotation);

    /// <summary>Velocity of a point of the body at the start of the last step.</summary>
    internal Vector2 VelocityBeforeStepAt(Vector2 point)
    {
        var arm = point - Simulated.WorldCenter.ToVector2();
        return VelocityBeforeStep.Velocity + new Vector2(-arm.Y, arm.X) * VelocityBeforeStep.Turning;
    }

    /// <summary>
    /// Applies changes that game code has made to the transform. If only the position or only the angle was changed, the other keeps its
    /// simulated value.
    /// </summary>
    internal void ReadTransform()
    {
        if (Kinematic || Transform.Version == shownVersion) return;
        var now = PlanePose.Of(Transform).UnwrappedFrom(shownPose.Angle);
        var moved = Vector2.DistanceSquared(now.Position, shownPose.Position) > Slack * Slack;
        var turned = MathF.Abs(now.Angle - shownPose.Angle) > Slack;
        shownVersion = Transform.Version;
        ChangeCount++;
        if (!moved && !turned) return;
        shownPose = now;
        var exact = ExactPose;
        JumpTo(new PlanePose(moved ? now.Position : exact.Position, turned ? now.Angle : exact.Angle));
    }

    /// <summary>Teleports the body, without interpolation in between.</summary>
    private void JumpTo(PlanePose pose)
    {
        var exact = ExactPose;
        previousPose = new PlanePose(
            pose.Position == exact.Position ? previousPose.Position : pose.Position,
            pose.Angle == exact.Angle ? previousPose.Angle : pose.Angle);
        SetPose(pose);
        WakeUp();
        ChangeCount++;
    }

    private void SetPose(PlanePose pose)
    {
        var position = pose.Position.ToAether();
        Simulated.SetTransformIgnoreContacts(ref position, pose.Angle);
    }

    private void StartAtTransform()
    {
        previousPose = shownPose = PlanePose.Of(Transform);
        shownVersion = Transform.Version;
        SetPose(shownPose);
        ChangeCount++;
    }

    private void StopMotion()
    {
        Simulated.LinearVelocity = default;
        Simulated.AngularVelocity = 0;
    }

    internal void BeginStep(float step)
    {
        if (Kinematic) FollowTransform(step);
        else if (Simulated.Awake) previousPose = ExactPose;
        VelocityBeforeStep = (Simulated.LinearVelocity.ToVector2(), Simulated.AngularVelocity);
    }

    /// <summary>
    /// Gives a kinematic body the velocity that moves it to its transform in this step, so that it pushes others. Above
    /// <see cref="FastestCarry"/>, it is teleported.
    /// </summary>
    private void FollowTransform(float step)
    {
        if (Simulated.FixtureList.Count == 0 && Simulated.JointList is null)
        {
            // A body without colliders and joints can't push anything, so it doesn't follow its transform. If it gets a collider or joint
            // later, the next step teleports it there.
            hasFollowed = false;
            return;
        }
        if (hasFollowed && Transform.Version == shownVersion)
        {
            StopMotion();
            return;
        }
        var exact = ExactPose;
        var target = PlanePose.Of(Transform).UnwrappedFrom(exact.Angle);
        var movement = target.Position - exact.Position;
        if (hasFollowed && movement.Length() < FastestCarry * step)
        {
            Simulated.LinearVelocity = (movement / step).ToAether();
            Simulated.AngularVelocity = (target.Angle - exact.Angle) / step;
        }
        else
        {
            StopMotion();
            SetPose(target);
        }
        hasFollowed = true;
        shownVersion = Transform.Version;
    }

    /// <summary>The poses before and after the last step.</summary>
    internal (PlanePose From, PlanePose To) LastStep => (previousPose, ExactPose);

    /// <summary>Moves the body back to where it was after a share of the last step.</summary>
    internal void StopAt(float share) => SetPose(PlanePose.Lerp(previousPose, ExactPose, share));

    internal void EndStep(float step)
    {
        if (Kinematic) return;
        RestDetector.Update(this, ExactPose, step);
        ShowExact();
    }

    /// <summary>Sets the transform to the simulated pose of the body, without interpolation.</summary>
    internal void ShowExact() => Show(ExactPose);

    /// <summary>Sets the transform to the pose to draw, which depends on <see cref="Interpolation"/>.</summary>
    /// <param name="share">Time since the last physics step, as a share of the time between two steps.</param>
    internal void ShowBetween(float share) =>
        Show(Interpolation == Interpolation.Interpolate ? PlanePose.Lerp(previousPose, ExactPose, share) : ExactPose);

    /// <summary>Restores the pose of the transform, after a parent was moved without this body.</summary>
    internal void ShowAgain() => Show(shownPose);

    private void Show(PlanePose pose)
    {
        if (Kinematic || pose == shownPose && Transform.Version == shownVersion) return;
        pose.ApplyTo(Transform);
        _ = Transform.ToWorld; // reading ToWorld makes the transform's next change increment its version
        shownPose = pose;
        shownVersion = Transform.Version;
    }

    // --- Mass ---

    private Aether.Vector2 massCenter; // centre of mass in the space of the body
    private float inertiaPerMass = 0.125f; // moment of inertia about the centre of mass, divided by the mass

    /// <summary>Computes the centre of mass and the inertia from the shapes. A body without shapes keeps its last values.</summary>
    internal void FitMass()
    {
        if (Kinematic) return;
        Simulated.ResetMassData();
        var ofShapes = Simulated.Mass;
        var inertia = Simulated.Inertia / ofShapes - Simulated.LocalCenter.LengthSquared();
        if (Simulated.FixtureList.Count > 0 && inertia > 0)
        {
            massCenter = Simulated.LocalCenter;
            inertiaPerMass = inertia;
        }
        ApplyMass();
    }

    private void ApplyMass()
    {
        if (Kinematic) return;
        Simulated.Mass = mass;
        Simulated.LocalCenter = massCenter;
        Simulated.Inertia = mass * (inertiaPerMass + massCenter.LengthSquared());
    }
}
