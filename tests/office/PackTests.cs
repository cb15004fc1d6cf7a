using Desktop;
using FumbleStar;

namespace Tests;

/// <summary>What the office puts into packs, and what is told of them.</summary>
public sealed class PackTests
{
    [Fact]
    public void Packs_hold_what_the_game_tells_of_them()
    {
        foreach (var result in PackTrial.Run(400)) Assert.True(result.Fits, $"{result.Pack}: {result.Broken} broken; {string.Join("; ", result.Shares.Where(static share => !share.Fits))}");
    }

    [Theory]
    [InlineData(2 * 3600 + 31 * 60, "3H")]
    [InlineData(2 * 3600 + 30 * 60, "2H")]
    [InlineData(49 * 60 + 59, "49M")]
    [InlineData(4.5, "4S")]
    public void Time_is_told_in_short(double seconds, string told) => Assert.Equal(told, UserChestController.InShort(TimeSpan.FromSeconds(seconds)));

    /// <summary>Of a pack that costs 100 at first, and takes two hours.</summary>
    [Theory]
    [InlineData(3600, 50)]
    [InlineData(5399, 75)]
    [InlineData(10, 1)]
    [InlineData(double.PositiveInfinity, 100)]
    public void What_a_pack_costs_falls_with_the_time_that_is_left(double seconds, int price) =>
        Assert.Equal(price, new UserChest { UnlockMaxPrice = 100, UnlockSeconds = 7200 }.PriceToOpen(seconds));
}
