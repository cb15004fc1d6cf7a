using Engine;

namespace Tests;

/// <summary>Waits of routines, and priorities of time scales.</summary>
public sealed class TimeTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    private sealed class Idler : Component;

    /// <summary>Real seconds, in frames of 10 ms, until the wait is over; −1 if it lasts longer than a second.</summary>
    private double Lasts(Wait wait)
    {
        var done = false;
        world.Routines.Start(wait.Then(() => done = true));
        for (var frame = 1; frame <= 100; frame++)
        {
            world.RunFrame(0.01);
            if (done) return Math.Round(frame * 0.01, 2);
        }
        return -1;
    }

    [Theory]
    [InlineData(1.4f, 0.5f, 0.5)]
    [InlineData(0f, -1, 0.5)]
    public void Each_kind_of_wait_uses_its_own_clock(float scale, float gameSeconds, double realSeconds)
    {
        world.Clock.SetScale(TimeReason.NormalSpeed, scale);
        Assert.Equal(0.01, Lasts(Wait.NextFrame));
        Assert.Equal(0.01, Lasts(Wait.Seconds(0)));
        Assert.Equal(0.01, Lasts(Wait.EndOfFrame));
        Assert.Equal(gameSeconds, Lasts(Wait.Seconds(0.7f)), 0.011);
        Assert.Equal(gameSeconds, Lasts(Wait.PhysicsSeconds(0.7f)), 0.025);
        Assert.Equal(realSeconds, Lasts(Wait.RealSeconds(0.5f)), 0.011);
        world.Clock.SetScale(TimeReason.Pause, 0);
        Assert.Equal(-1, Lasts(Wait.UnpausedSeconds(0.5f)));
        world.Clock.ClearScale(TimeReason.Pause);
        Assert.Equal(realSeconds, Lasts(Wait.UnpausedSeconds(0.5f)), 0.011);
        Assert.Equal(scale == 0 ? -1 : 0.02, Lasts(Wait.PhysicsStep), 0.011);
        var until = world.Clock.FrameCount + 7;
        Assert.Equal(0.07, Lasts(Wait.For(() => world.Clock.FrameCount >= until)));
    }

    [Fact]
    public void A_routine_runs_to_its_first_wait_at_once_and_cleans_up_when_it_is_stopped()
    {
        var steps = new List<string>();
        var owner = new SceneObject("Owner").AddComponent<Idler>();
        owner.StartRoutine(Body());
        Assert.Equal(["begun"], steps);
        world.RunFrame(0.01);
        owner.Object.SetActive(false);
        Assert.Equal(["begun", "on", "cleaned"], steps);
        owner.Object.SetActive(true);
        world.RunFrame(0.01);
        Assert.Equal(3, steps.Count);

        IEnumerator<Wait> Body()
        {
            try
            {
                steps.Add("begun");
                yield return Wait.NextFrame;
                steps.Add("on");
                yield return Wait.Seconds(10);
                steps.Add("never");
            }
            finally { steps.Add("cleaned"); }
        }
    }

    [Fact]
    public void A_routine_that_switches_its_own_object_off_ends_there()
    {
        var (cleaned, resumed) = (false, false);
        var owner = new SceneObject("Owner").AddComponent<Idler>();
        owner.StartRoutine(Body());
        Assert.True(cleaned);
        owner.Object.SetActive(true);
        world.RunFrame(0.01);
        Assert.False(resumed);

        IEnumerator<Wait> Body()
        {
            try
            {
                owner.Object.SetActive(false);
                yield return Wait.NextFrame;
                resumed = true;
            }
            finally { cleaned = true; }
        }
    }

    [Fact]
    public void A_time_scale_of_lower_priority_never_overrides_a_higher_one()
    {
        var clock = world.Clock;
        clock.SetScale(TimeReason.NormalSpeed, 1.4f);
        clock.SetScale(TimeReason.HitFreeze, 0);
        clock.SetScale(TimeReason.Pause, 0);
        clock.SetScale(TimeReason.SlowMotion, 0.3f);
        clock.ClearScale(TimeReason.HitFreeze);
        Assert.Equal(0, clock.Scale);
        clock.ClearScale(TimeReason.Pause);
        Assert.Equal(0.3f, clock.Scale);
        clock.ClearScale(TimeReason.SlowMotion);
        Assert.Equal(1.4f, clock.Scale);
    }

    /// <summary>The server compares uptime with wall-clock time. Simulated runs would differ if it got the real uptime.</summary>
    [Fact]
    public void Simulated_uptime_follows_the_world_whatever_the_time_of_day_is_set_to()
    {
        var wall = new WallClock(DateTimeOffset.UnixEpoch, world.Clock);
        var began = wall.GetTimestamp();
        for (var frame = 0; frame < 20; frame++) world.RunFrame(0.1);
        wall.Advance(-3600);
        Assert.Equal(2, wall.GetElapsedTime(began).TotalSeconds, 0.001);
    }

    [Fact]
    public void After_a_very_long_frame_physics_runs_only_five_steps()
    {
        world.RunFrame(30);
        Assert.Equal(5, world.Clock.StepCount);
        Assert.Throws<ArgumentOutOfRangeException>(() => world.Clock.PhysicsStep = 0); // that frame would never end
    }

    /// <summary>Otherwise, after a day of play, lightning would be straight, as shaders calculate with single precision.</summary>
    [Fact]
    public void Shader_time_stays_small_in_a_long_session()
    {
        var painter = new TimePainter();
        (world.Painter, world.Clock.PhysicsStep) = (painter, 1e6f);
        world.Clock.SetScale(TimeReason.NormalSpeed, 1e6f);
        world.RunFrame(0.1);
        Assert.Equal(100_000, world.Clock.Time, 1f);
        Assert.InRange(painter.Time, 0, 1000);
    }

    private sealed class TimePainter : IPainter
    {
        public float Time = -1;

        public void Paint(DrawList list) => Time = list.Time;
    }
}
