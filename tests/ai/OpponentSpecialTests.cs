using Engine;
using FumbleStar;
using SpecialType = FumbleStar.Special.SpecialType;

namespace Tests;

/// <summary>When the computer's team uses its specials. It may use one after each second of play.</summary>
public sealed class OpponentSpecialTests : MatchFixture
{
    private static TeamSpecials Specials => SpecialController.instance!.opponentSpecials;

    private void BeginWith(GameType allowed, params SpecialType[] types)
    {
        BeginPlay(setup: match =>
        {
            var settings = match.levelSetting;
            (settings.enableAISpecials, settings.singleUseSpecials) = (true, true);
            (settings.aiSpecialIntervalTimeRange, settings.aiSpecialsEnabledForGameTypes) = (new(1, 1), [allowed]);
        });
        SpecialController.instance!.Equip(types.Select(type => new Special { Type = type, Duration = 0.5f }));
    }

    [Theory]
    [InlineData(SpecialType.TeamSpeed, true, 3, true)]
    [InlineData(SpecialType.TeamSpeed, false, 3, false)]
    [InlineData(SpecialType.BallBomb, false, 7, true)]
    [InlineData(SpecialType.BallBomb, false, 3, false)]  // the carrier is too far from the end zone
    [InlineData(SpecialType.BallBomb, false, 16, false)] // the carrier has already scored
    [InlineData(SpecialType.BallBomb, true, 7, false)]
    [InlineData(SpecialType.Juggernaut, true, -3, true)]
    [InlineData(SpecialType.ManUp, true, -3, false)]
    [InlineData(SpecialType.TeamSpeed, true, 3, false, GameType.League)] // specials are off in this game type
    public void The_computer_uses_a_special_only_when_it_helps(
        SpecialType type, bool team2, float carrierX, bool used, GameType allowed = GameType.Offline)
    {
        BeginWith(allowed, type);
        var carrier = (team2 ? Match.Player2Characters : Match.Player1Characters)[0];
        carrier.PutAt(carrierX);
        GiveBall(carrier);
        Assert.Equal(used, Until(() => Specials.Active is not null, atMost: 1.5));
    }

    [Fact]
    public void The_computer_uses_one_special_at_a_time_and_each_only_once()
    {
        BeginWith(GameType.Offline, SpecialType.TeamSpeed, SpecialType.TeamSpeed);
        GiveBall(Match.Player2Characters[0]);
        var begun = new List<(UserSpecial, double)>();
        for (var i = 0; i < 300; i++)
        {
            AdvanceTime(0.02);
            if (Specials.Active is { } active && (begun.Count == 0 || begun[^1].Item1 != active)) begun.Add((active, World.Clock.Time));
        }
        Assert.Equal(Specials.Specials, begun.Select(static use => use.Item1));
        Assert.True(begun[1].Item2 - begun[0].Item2 > 0.9);
    }
}
