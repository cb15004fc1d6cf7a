using FumbleStar;

namespace Tests;

/// <summary>The drill scene, in which three players and an opponent run one behaviour-tree drill after the other.</summary>
public class DrillTests : CharacterFixture
{
    private readonly PlayerController[] team;
    private readonly PlayerController opponent;

    public DrillTests()
    {
        team =
        [
            Field.AddPlayer(-9, player: new Player { Id = 1 }),
            Field.AddPlayer(-4, player: new Player { Id = 2 }),
            Field.AddPlayer(1, player: new Player { Id = 3 }),
        ];
        opponent = Field.AddPlayer(6, team2: true, new Player { Id = 4 });
        DrillScene.StartDrills(Field);
    }

    [Fact]
    public void Each_drill_demonstrates_its_behaviour()
    {
        var ball = Field.Match.ball!;

        Assert.True(
            Within(() => Array.TrueForAll(team, player => player.behavior!.currentAction == "Sprinting")),
            "Some players don't run to their zones.");

        Begin("drill-passing");
        Assert.True(Within(() => ball.Owner is not null), "Nobody fetches the ball.");
        var passer = ball.Owner;
        Assert.True(Within(() => ball.Owner is { } owner && owner != passer), "Nobody passes.");

        Begin("drill-roles");
        Assert.True(Within(() => Says("Chasing") && Says("Defending") && Says("Helping")), "The roles are not shared out.");

        Begin("drill-shadowing");
        Assert.True(
            Within(() => Array.Exists(team, player => player.behavior!.trackedPlayerController == opponent)),
            "Nobody shadows the opponent.");
        Assert.True(Within(() => Array.Exists(team, player => player.state == PlayerState.Tackling)), "Nobody brings him down.");
    }

    private void Begin(string drill)
    {
        const double atMost = DrillScene.Length + 1;
        Assert.True(Until(() => team[0].behavior!.behaviorTree.Tree!.Name == drill, atMost) <= atMost);
    }

    private bool Says(string words) => Array.Exists(team, player => player.behavior!.currentAction == words);

    private bool Within(Func<bool> condition) => Until(condition, DrillScene.Length) <= DrillScene.Length;
}
