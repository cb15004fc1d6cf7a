using System.Numerics;
using Engine;

namespace Tests;

/// <summary>Player figures moved by the game's clips and state machine.</summary>
public sealed class PuppetTests : IDisposable
{
    private const float Unit = 227;

    private readonly World world = new();
    private readonly Puppet puppet;
    private readonly Animator animator;

    public PuppetTests()
    {
        var player = new SceneObject("Player");
        puppet = Puppet.Build(player, AnimationClips.Skeleton, Unit);
        puppet.Shape(wide: 1.1f, tall: 0.95f);
        animator = player.AddComponent<Animator>(animator => animator.Machine = StateMachine.Load("states"));
        world.RunFrame(0);
    }

    public void Dispose() => world.Dispose();

    private void AdvanceTime(double seconds)
    {
        for (var left = Math.Round(seconds * 100); left > 0; left--) world.RunFrame(0.01);
    }

    private string After(double seconds, string? trigger = null)
    {
        if (trigger is not null) animator.SetTrigger(trigger);
        world.RunFrame(0);
        AdvanceTime(seconds);
        return animator.CurrentState.Name;
    }

    /// <summary>Degrees clockwise from the parent.</summary>
    private float AngleOf(string bone) => Angles.Delta(0, -puppet.Bone(bone)!.LocalEulerAngles.Z);

    private static float Drawn(string clip, string track, double seconds) =>
        AnimationClips.All[clip].Numbers.Single(line => line.Name == track).Curve.Evaluate((float)seconds);

    [Fact]
    public void Every_state_machine_loads_and_every_clip_moves_existing_bones()
    {
        var folder = Path.Combine(Resources.ContentFolder, "animations");
        var files = Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Where(file => !file.EndsWith("clips.json"));
        foreach (var file in files) StateMachine.Load(Path.GetRelativePath(folder, file)[..^".json".Length]);

        using var log = new LogListener();
        foreach (var clip in AnimationClips.All.Values)
        {
            animator.OverrideClip("Idling", clip);
            animator.Play("Idling");
        }
        Assert.Empty(log.Lines);
    }

    /// <summary>The expected places are those that content/animations/skeleton.py calculates.</summary>
    [Theory]
    [InlineData("Tackling", 0.33 / 0.7, "footR", -0.6295, 1.1667)]
    [InlineData("Tackling", 0.33 / 0.7, "neck", 0.8082, 0.9934)]
    [InlineData("Running", 0.13 / 0.5, "footR", -0.4815, 0.3921)]
    [InlineData("Running", 0.13 / 0.5, "elbowL", 0.4607, 1.0272)]
    public void Joints_have_the_same_positions_as_in_the_choreography(string state, double share, string bone, double x, double y)
    {
        animator.SetFloat(StateMachine.RunVelocity, 7);
        animator.Play(state, (float)share);
        var joint = puppet.Bone(bone)!.Position;
        Assert.Equal((x, y), (joint.X, joint.Y), (a, b) => Math.Abs(a.x - b.x) + Math.Abs(a.y - b.y) < 1e-3);
        puppet.Flip = true;
        Assert.Equal(-x, puppet.Bone(bone)!.Position.X, 1e-3);
    }

    [Fact]
    public void Running_jumping_falling_and_landing_lead_into_each_other()
    {
        Assert.Equal("Init", animator.CurrentState.Name);
        animator.SetBool("IsRunning", true);
        Assert.Equal("Running", After(0.2, "Running"));
        Assert.Equal("Jumping", After(0.1, "Jumping"));
        animator.SetBool("IsOnGround", false);
        Assert.Equal("Falling", After(0.42));
        animator.SetBool("IsOnGround", true);
        Assert.Equal("Landing", After(0.3));
        Assert.Equal("Running", After(0.1));
        animator.SetBool("IsRunningBackwards", true);
        Assert.Equal("RunningBackwards", After(0));
    }

    [Fact]
    public void A_kick_off_plays_to_its_end_and_a_diver_stands_up_before_idling()
    {
        Assert.Equal("KickingOff", After(0.3, "KickingOff"));
        Assert.Equal("KickingOff", After(0.4, "Idling"));
        Assert.Equal("Idling", After(0.1));

        After(0.3, "Tackling");
        animator.SetBool(StateMachine.IsOnBack, true);
        Assert.Equal("StandingUp", After(0.3, "Idling"));
        Assert.Equal(Drawn("StandingUp_Back", "hip", 0.3), AngleOf("hip"), 0.1f);
        Assert.Equal("Idling", After(0.4));
    }

    [Theory]
    [InlineData(7, "Running")]
    [InlineData(2, "Jogging")]
    public void The_run_animation_is_as_fast_as_the_runner(float velocity, string clip)
    {
        animator.SetFloat(StateMachine.RunVelocity, velocity);
        After(0, "Running");
        AdvanceTime(1);
        var played = AnimationClips.All[clip];
        Assert.Equal(velocity * Unit / played.Speed / played.Length, animator.CurrentState.NormalisedTime, 0.01f);
    }

    [Fact]
    public void The_run_animation_continues_after_the_runner_had_a_scale_of_zero()
    {
        animator.Transform.LocalScale = Vector3.Zero;
        After(0.1, "Running");
        animator.Transform.LocalScale = Vector3.One;
        animator.SetFloat(StateMachine.RunVelocity, 7);
        var before = animator.CurrentState.NormalisedTime;
        AdvanceTime(0.1);
        Assert.True(animator.CurrentState.NormalisedTime > before);
    }

    [Fact]
    public void Each_arm_plays_its_first_matching_clip_while_the_body_runs_on()
    {
        animator.SetFloat(StateMachine.RunVelocity, 7);
        animator.SetBool("IsCarrying", true);
        animator.SetBool("LeftArmRaised", true);
        After(0.4, "Running");
        var second = animator.CurrentState.NormalisedTime % 1 * 0.5f;
        Assert.Equal(Drawn("Running", "kneeL", second), AngleOf("kneeL"), 0.1f);
        Assert.Equal(Drawn("Carrying", "armR", 0.4), AngleOf("armR"), 0.5f);
        Assert.Equal(Drawn("LeftArmRaised", "armL", 0.4), AngleOf("armL"), 0.5f);
        Assert.Equal(("Hold", "Open"), (puppet.HandR, puppet.HandL));

        animator.SetBool("IsCatching", true);
        animator.SetInt("CatchingArms", 1);
        animator.SetFloat(StateMachine.ArmX, 0);
        animator.SetFloat(StateMachine.ArmY, 1);
        After(0.2);
        Assert.Equal(0, Angles.Delta(Drawn("CatchingLeft", "armL", 0.2) - 90, AngleOf("armL")), 0.5f);
        Assert.Equal(("Hold", "Catch"), (puppet.HandR, puppet.HandL));
    }

    [Fact]
    public void Standing_up_starts_from_the_pose_in_which_the_fall_ended()
    {
        After(0.3, "Tackling");
        animator.Enabled = false;
        puppet.Bone("neck")!.LocalRotation = Angles.AroundZ(-50);
        animator.SetTrigger("Idling");
        AdvanceTime(0.2);
        Assert.Equal(50, AngleOf("neck"), 1e-3f);

        animator.Enabled = true;
        world.RunFrame(0.01);
        Assert.Equal("StandingUp", animator.CurrentState.Name);
        Assert.Equal(50, AngleOf("neck"), 1e-3f);
        AdvanceTime(0.2);
        Assert.Equal(Drawn("StandingUp", "neck", 0.2), AngleOf("neck"), 0.5f);
    }

    [Fact]
    public void Animation_in_physics_steps_is_still_smooth_between_them()
    {
        animator.Time = AnimationTime.PhysicsStep;
        After(0.1, "Flipping");
        var turns = new List<float>();
        for (var i = 0; i < 10; i++)
        {
            var before = AngleOf("hip");
            world.RunFrame(0.005);
            turns.Add(Math.Abs(Angles.Delta(before, AngleOf("hip"))));
        }
        Assert.All(turns.Zip(turns.Skip(1)), pair => Assert.InRange(pair.Second / pair.First, 0.7f, 1.4f));
    }
}
