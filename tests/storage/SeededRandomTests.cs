using Engine;

namespace Tests;

public sealed class SeededRandomTests
{
    [Fact]
    public void A_seed_gives_the_same_sequence_for_ever()
    {
        // Seeds in bug reports depend on these exact numbers.
        var chance = new SeededRandom(2024);
        Assert.Equal(
            "622 -4.0276814 True <0.10484266, -0.72649276>",
            $"{chance.Range(0, 1000)} {chance.Range(-5f, 5f)} {chance.NextBool(0.5f)} {chance.PointInCircle()}");

        var state = chance.State;
        var next = chance.Value;
        chance.State = state;
        Assert.Equal(next, chance.Value);
    }

    [Fact]
    public void Random_values_are_evenly_distributed_within_their_bounds()
    {
        var chance = new SeededRandom(1);
        var counts = new int[6];
        var passed = 0;
        var inner = 0;
        for (var i = 0; i < 60_000; i++)
        {
            counts[chance.Range(-3, 3) + 3]++;
            Assert.InRange(chance.Range(0.1f, 0.3f), 0.1f, 0.3f);
            Assert.False(chance.NextBool(0));
            Assert.True(chance.NextBool(1));
            if (chance.NextBool(0.25f)) passed++;
            if (chance.PointInCircle().Length() < 0.5f) inner++;
        }
        Assert.All(counts, count => Assert.InRange(count, 9_600, 10_400));
        Assert.InRange(passed, 14_400, 15_600);
        Assert.InRange(inner, 14_400, 15_600); // Half the radius holds a quarter of the surface.
        Assert.InRange(chance.Range(int.MinValue, int.MaxValue), int.MinValue, int.MaxValue - 1);
        Assert.Equal(7, chance.Range(7, 7));
    }
}
