using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Behaviour-tree files: parsing, errors, variables and reloading.</summary>
public class TreeAssetTests : CharacterFixture
{
    [Fact]
    public void Tasks_of_one_tree_share_variables_but_players_do_not()
    {
        var asset = new TreeAsset("test", """
            float BallX, BallHeight = 7   # both are results
            sequence: look for the ball
                GetBallPosition
                    storeValue=BallX
                    ballHeight=BallHeight
                fail UserNotControlling
            """);
        var (first, second) = (AddTree(asset), AddTree(asset));
        second.Enabled = false;
        Field.AddBall(3, 1);
        AdvanceTime(0.02);
        Assert.Equal(3, first.Variables.Find<float>("BallX")!.Value, 0.1f);
        Assert.Equal(7f, second.Variables.Find<float>("BallHeight")!.Value);
        Assert.Null(first.Variables.Find<int>("BallX"));

        first.Play(asset);
        Assert.Equal(7f, first.Variables.Find<float>("BallHeight")!.Value);
    }

    /// <summary>Editing a tree file during a match must change nothing else about the players.</summary>
    [Fact]
    public void A_reloaded_tree_keeps_the_variables_of_the_old_one()
    {
        var old = TreeAsset.Load("shared");
        var tree = AddTree(old);
        tree.Variables.Set("EvadeDistance", 4f);
        AdvanceTime(0.02);
        TreeAsset.ReloadChanged(DateTime.UtcNow);
        AdvanceTime(0.02);
        Assert.NotSame(old, tree.Tree);
        Assert.Equal(4f, tree.Variables.Find<float>("EvadeDistance")!.Value);

        tree.Play(old); // a caller may still hold the tree from before the reload
        AdvanceTime(0.02);
        Assert.NotSame(old, tree.Tree);
    }

    [Fact]
    public void Trees_do_not_run_while_the_game_is_paused()
    {
        var tree = AddTree(new TreeAsset("test", "float BallX = 5\nGetBallPosition storeValue=BallX"));
        World.Clock.SetScale(TimeReason.Pause, 0);
        AdvanceTime(0.1);
        Assert.Equal(5f, tree.Variables.Find<float>("BallX")!.Value);
    }

    [Theory]
    [InlineData("sequence\n    PerformJmp", "content/trees/test.txt:2: There is no task \"PerformJmp\".")]
    [InlineData("sequence\n        IsAIActive\n    IsAIActive", "content/trees/test.txt:3: The indentation matches no line above.")]
    [InlineData("CheckMatchState State=play",
        "content/trees/test.txt:1: State can't be play. Choose from ready, kickoff, playing, touchdown, celebrating, gameEnd.")]
    [InlineData("int X\nGetBallPosition storeValue=X",
        "content/trees/test.txt:2: storeValue can't use the variable X, which has another type.")]
    [InlineData("GetBallPosition store=1", "content/trees/test.txt:1: GetBallPosition has no setting \"store\".")]
    [InlineData("IsAIActive now", "content/trees/test.txt:1: IsAIActive can't read \"now\". A setting is written as name=value.")]
    [InlineData("float X = much\nIsAIActive", "content/trees/test.txt:1: X can't be much: its type is float.")]
    [InlineData("selector", "content/trees/test.txt:1: This node needs child nodes.")]
    public void Parse_errors_name_the_file_and_line(string text, string message) =>
        Assert.Equal(message, Assert.Throws<TreeException>(() => new TreeAsset("test", text)).Message);

    private BehaviorTree AddTree(TreeAsset asset)
    {
        var tree = Field.AddPlayer(0).Object.AddComponent<BehaviorTree>();
        tree.Play(asset);
        return tree;
    }
}
