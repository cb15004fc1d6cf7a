using FumbleStar;

namespace Tests;

/// <summary>Which behaviour trees the players of both teams get.</summary>
public sealed class LineUpTests : MatchFixture
{
    private static string[] Trees(List<PlayerController> team) =>
        [.. team.Select(static player => player.behavior!.behaviorTree.Tree!.Name)];

    [Theory]
    [InlineData(2, false, "full-back", "quarter-back", "wide-receiver")]
    [InlineData(0, false, "shared", "shared", "shared")] // no line-up is for this level, so all positions use one tree
    [InlineData(2, true, "full-back", "quarter-back", "wide-receiver")]
    [InlineData(1, true, "shared", "shared", "shared")]
    public void Opponents_get_position_trees_at_higher_difficulty_and_teammates_the_shared_tree(
        int level, bool againstNewcomer, params string[] trees)
    {
        Begin(setup: match =>
        {
            match.stopTeam1Ai = match.stopTeam2Ai = false;
            match.enemyDifficultyLevel = level;
            if (againstNewcomer) // newcomers have an easier level before all others
            {
                match.behaviourSettings = [new BehaviourSettings(), .. match.behaviourSettings];
                match.enemyDifficultyLevel++;
            }
            match.levelSetting.opponents =
                [new() { BehaviourName = ["FullBack", "QuarterBack", "WideReceiver"], PossibleDifficultySettings = [2] }];
        });
        Assert.Equal(trees, Trees(Match.Player2Characters));
        Assert.Equal(["shared", "shared", "shared"], Trees(Match.Player1Characters));
    }

    [Fact]
    public void Every_opponent_line_up_gives_each_player_a_position() => Assert.All(
        LevelTuning.For(null).opponents,
        static opponent => Assert.DoesNotContain(PlayerPosition.Unassigned, Enumerable.Range(0, 3).Select(opponent.PositionAt)));
}
