using Desktop;

namespace Tests;

/// <summary>What the office puts into packs.</summary>
public sealed class PackTests
{
    [Fact]
    public void Packs_hold_what_the_game_tells_of_them()
    {
        foreach (var result in PackTrial.Run(400)) Assert.True(result.Fits, $"{result.Pack}: {result.Broken} broken; {string.Join("; ", result.Shares.Where(static share => !share.Fits))}");
    }
}
