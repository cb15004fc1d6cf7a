using System.Numerics;
using Desktop;
using Engine;

namespace Tests;

/// <summary>How single bodies move, and how their transforms follow.</summary>
public sealed class BodyTests : PhysicsFixture
{
    [Theory]
    [InlineData(0)]
    [InlineData(0.5f)]
    [InlineData(3)]
    public void A_flying_body_follows_the_path_predicted_by_StepFlight(float drag)
    {
        Physics.Gravity = new Vector3(0, -12, 0);
        var start = new Vector3(2, 5, 0);
        var velocity = new Vector3(7, 9, 0);
        var ball = Ball(start.X, start.Y, body => { body.Drag = drag; body.Velocity = velocity; body.Mass = 3; });

        var predicted = start;
        for (var i = 0; i < 100; i++) Physics.StepFlight(ref predicted, ref velocity, drag, World.Clock.PhysicsStep);
        Steps(100);
        Near(predicted, ball.Position, 1e-4f);
        Near(velocity, ball.Velocity, 1e-4f);
        if (drag == 0) Near(start + new Vector3(7, 9, 0) * 2 + new Vector3(0, -12, 0) * (2 * 2.02f / 2), ball.Position, 1e-3f);
    }

    [Theory]
    [InlineData(ForceMode.Force, 0.06f)] // a force of 6 on a mass of 2, for one step of 0.02 s
    [InlineData(ForceMode.Impulse, 3)]
    [InlineData(ForceMode.VelocityChange, 6)]
    [InlineData(ForceMode.Acceleration, 0.12f)]
    public void Each_force_mode_changes_the_velocity_by_its_own_rule(ForceMode mode, float speed)
    {
        var ball = Ball(0, 0, body => { body.UseGravity = false; body.Mass = 2; });
        ball.AddForce(new Vector3(6, 0, 0), mode);
        Steps(3);
        Assert.Equal(speed, ball.Velocity.X, 1e-4f);
    }

    [Fact]
    public void An_interpolated_transform_moves_smoothly_but_has_the_exact_position_in_physics_steps()
    {
        var ball = Ball(0, 0, body =>
        {
            body.UseGravity = false;
            body.Velocity = new Vector3(10, 0, 0);
            body.Interpolation = Interpolation.Interpolate;
        });
        var exactInStep = true;
        var reader = ball.Object.AddComponent<StepReader>(r => r.Read = () => exactInStep &= ball.Transform.Position.X == ball.Position.X);
        World.RunFrame(0.02);
        World.RunFrame(0.02);
        for (var i = 1; i < 20; i++)
        {
            World.RunFrame(0.005);
            Assert.Equal(0.2f + i * 0.05f, ball.Transform.Position.X, 1e-3f);
        }
        Assert.True(exactInStep && reader.Count > 3);

        ball.Transform.Position = new Vector3(-4, 2, 0); // moves at once, without interpolation
        Assert.Equal(-4, ball.Position.X);
        World.RunFrame(0.001);
        Near(new Vector3(-4, 2, 0), ball.Transform.Position, 0.21f);
        Assert.Equal(10, ball.Velocity.X, 1e-4f);
    }

    private sealed class StepReader : Component
    {
        public Action? Read;
        public int Count;

        protected override void OnPhysicsStep()
        {
            Count++;
            Read?.Invoke();
        }
    }

    [Fact]
    public void An_inactive_body_can_be_placed_before_it_is_reactivated()
    {
        var ball = Ball(0, 0, body => body.UseGravity = false);
        ball.Object.SetActive(false);
        ball.Position = new Vector3(3, 4, 0);
        ball.Rotation = Angles.AroundZ(90);
        ball.Object.SetActive(true);
        Steps(1);
        Near(new Vector3(3, 4, 0), ball.Position, 1e-4f);
        Near(-Vector3.UnitX, ball.Transform.Up, 1e-4f);
    }

    [Fact]
    public void Rotating_an_interpolated_transform_does_not_slow_down_its_body()
    {
        var ball = Ball(0, 0, body =>
        {
            body.UseGravity = false;
            body.Velocity = new Vector3(10, 0, 0);
            body.Interpolation = Interpolation.Interpolate;
        });
        for (var i = 1; i <= 60; i++)
        {
            World.RunFrame(1 / 60.0);
            ball.Transform.LocalEulerAngles = new Vector3(0, 0, i * 5);
        }
        Assert.Equal(World.Clock.StepCount * 0.2f, ball.Position.X, 1e-3f);
    }

    [Fact]
    public void A_child_body_moves_independently_of_its_parent_body()
    {
        var rig = new SceneObject("Rig").At(5, 0);
        rig.Transform.LocalEulerAngles = new Vector3(0, 180, 0);
        rig.Transform.LocalScale = new Vector3(1.5f);
        var upper = Ball(0, 10, parent: rig.Transform);
        var lower = Ball(3, 10, body => body.Interpolation = Interpolation.Interpolate, upper.Transform);
        upper.Velocity = new Vector3(-2, 0, 0);
        lower.AngularVelocity = 90;
        Steps(50);
        var fallen = 10 - 9.81f * 1.02f / 2;
        Near(new Vector3(-2, fallen, 0), upper.Position, 1e-3f);
        Near(new Vector3(3, fallen, 0), lower.Position, 1e-3f);
        Near(lower.Position, lower.Transform.Position, 0.2f);
        Near(new Vector3(-1, 0, 0), lower.Transform.Up, 0.05f);

        upper.Position = new Vector3(0, 20, 0); // moves only the parent body
        Near(new Vector3(3, fallen, 0), lower.Position, 1e-3f);
        rig.Transform.Position += new Vector3(0, 100, 0); // moves both bodies
        Near(new Vector3(0, 120, 0), upper.Position, 1e-3f);
        Assert.Equal(fallen + 100, lower.Position.Y, 0.2f);
    }

    /// <summary>
    /// When a player falls, physics moves the limbs. The puppet's root object follows them, but its movement must not move the limbs again.
    /// </summary>
    [Fact]
    public void A_root_that_follows_its_limbs_does_not_move_them()
    {
        var root = Ball(0, 5, body => body.Interpolation = Interpolation.Interpolate);
        var figure = RagdollMeasure.AddRagdoll(new Vector3(0, 5, 0), group: 1);
        figure.Transform.SetParent(root.Transform);
        var limbs = figure.GetComponentsInChildren<RigidBody>();
        foreach (var limb in limbs) limb.Kinematic = true;
        root.GetComponent<Collider>()!.Group = 1;
        root.Velocity = new Vector3(4, 6, 0);
        for (var i = 0; i < 30; i++) World.RunFrame(1 / 60.0);
        Near(root.Transform.Position, figure.Transform.Position, 1e-4f);

        var (place, velocity) = (figure.Transform.Position, root.Velocity);
        var steps = World.Clock.StepCount;
        root.Kinematic = true;
        foreach (var limb in limbs) limb.Kinematic = false;
        foreach (var limb in limbs) limb.AddForce(velocity, ForceMode.VelocityChange);
        root.Object.AddComponent<StepReader>(reader => reader.Read = () => root.Position = limbs[0].Position);
        for (var i = 0; i < 20; i++) World.RunFrame(1 / 60.0);
        for (; steps < World.Clock.StepCount; steps++) Physics.StepFlight(ref place, ref velocity, 0, World.Clock.PhysicsStep);
        Near(place, limbs[0].Position, 2e-3f);
        Near(velocity, limbs[0].Velocity, 2e-3f);
    }

    [Fact]
    public void A_kinematic_body_moved_by_its_transform_pushes_others()
    {
        Ground();
        var ball = Ball(1, 0.5f, body => body.Drag = 0);
        var pusher = new SceneObject("Pusher").At(-0.3f, 0.5f);
        pusher.AddComponent<BoxCollider>();
        pusher.AddComponent<RigidBody>(body => body.Kinematic = true);
        for (var i = 0; i < 50; i++)
        {
            pusher.Transform.Position += new Vector3(0.06f, 0, 0);
            Steps(1);
        }
        Assert.True(ball.Position.X > 3.5f, $"{ball.Position}");
        Assert.InRange(ball.Velocity.X, 2, 4);

        pusher.GetComponent<RigidBody>()!.Kinematic = false;
        Assert.Equal(Vector3.Zero, pusher.GetComponent<RigidBody>()!.Velocity);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.8f)]
    public void A_fast_ball_does_not_pass_through_a_thin_wall(float bounciness)
    {
        Box(10, 0, 0.1f, 20);
        var ball = Ball(0, 0, body =>
        {
            body.UseGravity = false;
            body.Velocity = new Vector3(80, 0, 0);
            body.StopsAtSurfaces = true;
        });
        var material = new PhysicsMaterial { Bounciness = bounciness, BounceCombine = MaterialCombine.Maximum };
        ball.GetComponent<CircleCollider>()!.Material = material;
        Steps(20);
        Assert.True(ball.Position.X < 9.5f, $"{ball.Position}");
        Assert.Equal(-80 * bounciness, ball.Velocity.X, 0.5f);
    }

    [Fact]
    public void A_ball_with_frozen_rotation_slides_instead_of_rolling()
    {
        Ground();
        var ball = Ball(0, 0.4f, body => { body.FreezeRotation = true; body.Velocity = new Vector3(5, 0, 0); });
        Steps(10);
        Assert.True(ball.Position.X > 0.1f);
        Assert.Equal(0, ball.AngularVelocity);
    }

    [Fact]
    public void The_same_physics_scene_gives_the_same_result_twice()
    {
        World.Dispose();
        var runs = Enumerable.Range(0, 2).Select(_ =>
        {
            using var world = new World();
            RagdollMeasure.AddField();
            var limbs = Enumerable.Range(0, 3)
                .SelectMany(i => RagdollMeasure.AddRagdoll(new Vector3(i * 0.5f, 3 + i, 0), i + 1).GetComponentsInChildren<RigidBody>())
                .ToList();
            for (var i = 0; i < 200; i++) world.RunFrame(1 / 60.0);
            return string.Join(" ", limbs.Select(limb => $"{limb.Position} {limb.AngularVelocity:R}"));
        }).ToList();
        Assert.Equal(runs[0], runs[1]);
    }
}
