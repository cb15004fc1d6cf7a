using Desktop;
using FumbleStar;

namespace Tests;

/// <summary>Short runs of the monkey test, whose simulated users press random controls. <c>./play wander</c> runs them for hours.</summary>
public sealed class UserSimulationTests
{
    [Theory]
    [InlineData(3)]
    [InlineData(6)]
    public void Random_presses_cause_no_faults(int seed)
    {
        var faults = UserSimulation.Play(seed, minutes: 0.7).faults;
        Assert.Empty(faults.Select(static fault => $"{fault.second} {fault.place}: {fault.message}"));
    }

    /// <summary>Static state left by the first run must not change the second. This seed opens packs and many screens.</summary>
    [Fact]
    public void The_same_seed_gives_the_same_run() =>
        Assert.Equal(UserSimulation.Play(5, minutes: 0.7).checksum, UserSimulation.Play(5, minutes: 0.7).checksum);

    [Fact]
    public void A_run_ended_by_an_exception_reports_it()
    {
        var lines = 0;
        var life = UserSimulation.Play(1, minutes: 0.7, _ =>
        {
            if (++lines == 5) throw new InvalidOperationException("Ouch");
        });
        Assert.Contains("Ouch", Assert.Single(life.faults).message);
        Assert.Null(PlatformServices.Quit);
    }
}
