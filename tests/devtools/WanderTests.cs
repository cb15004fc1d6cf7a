using Desktop;
using FumbleStar;

namespace Tests;

/// <summary>Short lives of those who press anything. <c>./play wander</c> lets them live for hours.</summary>
public sealed class WanderTests
{
    [Theory]
    [InlineData(3)]
    [InlineData(6)]
    public void Whoever_presses_anything_breaks_nothing(int seed) => Assert.Empty(WanderersHome.Live(seed, minutes: 0.7).faults.Select(static fault => $"{fault.second} {fault.place}: {fault.words}"));

    /// <summary>Also what the first life has left in the program changes nothing: this one looks at its packs, and at much else.</summary>
    [Fact]
    public void The_same_seed_is_the_same_life() => Assert.Equal(WanderersHome.Live(5, minutes: 0.7).course, WanderersHome.Live(5, minutes: 0.7).course);

    [Fact]
    public void A_life_that_breaks_off_tells_why()
    {
        var heard = 0;
        var life = WanderersHome.Live(1, minutes: 0.7, _ =>
        {
            if (++heard == 5) throw new InvalidOperationException("Ouch");
        });
        Assert.Contains("Ouch", Assert.Single(life.faults).words);
        Assert.Null(PlatformServices.Quit);
    }
}
