using Engine;
using FumbleStar;

namespace Tests;

/// <summary>What a cup's match shows of the way to its end.</summary>
public sealed class CupPointsTests : MatchFixture
{
    protected override void BuildMatch(Scene scene) => GameplayScene.Build(scene).levelSetting.tournamentFirstToPoints = 3;

    [Fact]
    public void Each_score_lights_a_mark_from_the_teams_own_end()
    {
        BeginPlay(GameType.Tournament);
        ScoreTouchdown(team2: true);
        LetPlay();
        Pass(1);
        var bars = World.FindComponents<TournamentScoreBarController>();
        Assert.Equal([0, 1], bars.Select(static bar => Lights(bar).Count(static light => light.state)));
        Assert.Same(Lights(bars[1]).MaxBy(static light => light.Transform.Position.X), Lights(bars[1]).Single(static light => light.state));
        bars[0].SetPoints(18); // more than there are marks
        Pass(1);
        Assert.Equal(3, Lights(bars[0]).Count(static light => light.state));

        static ScoreBarSectionController[] Lights(TournamentScoreBarController bar) => [.. bar.GetComponentsInChildren<ScoreBarSectionController>()];
    }
}
