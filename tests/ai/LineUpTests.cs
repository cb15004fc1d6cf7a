using FumbleStar;

namespace Tests;

/// <summary>The computer's teams play by positions; whoever plays beside a user plays for him.</summary>
public sealed class LineUpTests : MatchFixture
{
    private static string[] Trees(List<PlayerController> team) => [.. team.Select(static player => player.behavior!.behaviorTree.Tree!.Name)];

    [Theory]
    [InlineData(2, false, "full-back", "quarter-back", "wide-receiver")]
    [InlineData(0, false, "shared", "shared", "shared")] // nobody has habits there
    [InlineData(2, true, "full-back", "quarter-back", "wide-receiver")]
    [InlineData(1, true, "shared", "shared", "shared")]
    public void Each_team_has_the_trees_that_its_level_allows(int level, bool againstNewcomer, params string[] trees)
    {
        Begin(setup: match =>
        {
            match.stopTeam1Ai = match.stopTeam2Ai = false;
            match.enemyDifficultyLevel = level;
            if (againstNewcomer) // a gentle one stands before all others
            {
                match.behaviourSettings = [new BehaviourSettings(), .. match.behaviourSettings];
                match.enemyDifficultyLevel++;
            }
            match.levelSetting.opponents = [new() { BehaviourName = ["FullBack", "QuarterBack", "WideReceiver"], PossibleDifficultySettings = [2] }];
        });
        Assert.Equal(trees, Trees(Match.Player2Characters));
        Assert.Equal(["shared", "shared", "shared"], Trees(Match.Player1Characters));
    }

    [Fact]
    public void All_that_teams_may_line_up_with_are_positions() => Assert.All(
        LevelTuning.For(null).opponents,
        static opponent => Assert.DoesNotContain(PlayerPosition.Unassigned, Enumerable.Range(0, 3).Select(opponent.PositionAt)));
}
