using Engine;
using FumbleStar;
using Direction = FumbleStar.Direction;

namespace Tests;

/// <summary>
/// What the behaviour tree of each position adds. The player attacks to the left, with a teammate ahead and an opponent beside it.
/// </summary>
public class PositionTreeTests : ActionFixture
{
    private PlayerController player = null!;

    [Fact]
    public void A_full_back_tackles_an_opponent_who_awaits_a_pass_near_its_end()
    {
        LineUp(PlayerPosition.FullBack, 13);
        Throw(13.5f, 1, -1);
        Assert.True(Until(() => player.state == PlayerState.Tackling, atMost: 0.3) < 0.3);
    }

    [Fact]
    public void A_full_back_tracks_a_carrier_before_tackling()
    {
        var tracking = new BehaviourSettings { TrackPlayerChance = 1, TrackPlayerMinTime = 1, TrackPlayerMaxTime = 1 };
        LineUp(PlayerPosition.FullBack, 2, opponentX: -2, tracking);
        var carrier = Field.Match.Player1Characters[0];
        GiveBall(carrier);
        AdvanceTime(0.3);
        Assert.Same(carrier, player.behavior!.trackedPlayerController);
        carrier.Run(Direction.Right);
        Assert.InRange(Until(() => player.state == PlayerState.Tackling, atMost: 2), 0.3, 1.2);
    }

    [Fact]
    public void A_quarter_back_jumps_and_throws_over_a_close_opponent()
    {
        LineUp(PlayerPosition.QuarterBack, 2);
        var ball = GiveBall(player);
        Assert.True(Until(() => player.state == PlayerState.Jumping, atMost: 0.3) < 0.3);
        Assert.True(Until(() => ball.Owner is null, atMost: 1) < 1);
    }

    [Fact]
    public void A_quarter_back_who_stays_back_stands_still_with_the_ball()
    {
        LineUp(PlayerPosition.QuarterBack, -3, opponentX: 5);
        player.behavior!.TriggerHangBack(force: true);
        player.Run(Direction.Right);
        GiveBall(player);
        AdvanceTime(0.1);
        Assert.Null(RunDirectionOf(player));
    }

    [Theory]
    [InlineData(GameType.Offline, true)]
    [InlineData(GameType.LocalMultiplayer, false)] // the user of this team is about to get control
    public void Only_a_computers_carrier_makes_quick_passes(GameType type, bool passes)
    {
        LineUp(PlayerPosition.Centre, 2, opponentX: -1, new BehaviourSettings { ThrowChance = 1 });
        (Field.Match.spectateMode, Field.Match.GameType) = (false, type);
        var ball = GiveBall(player);
        Assert.Equal(passes, Until(() => ball.Owner is null, atMost: 0.5) < 0.5);
    }

    [Fact]
    public void A_centre_jumps_to_intercept_a_pass()
    {
        LineUp(PlayerPosition.Centre, 2);
        var feet = player.anchorRigidbody.Position;
        Throw(feet.X - 1.4f + 3 * 0.8f, feet.Y + 2 - 2 * 0.8f + 9.81f * 0.32f, -3, 2);
        Assert.True(Until(() => player.state == PlayerState.Jumping, atMost: 0.2) < 0.2);
    }

    [Theory]
    [InlineData(PlayerPosition.OffensiveGuard, 8, Direction.Right)] // to the opponent who is nearest to the carrier
    [InlineData(PlayerPosition.OffensiveGuard, -2, Direction.Left)]
    [InlineData(PlayerPosition.WideReceiver, 8, Direction.Left)]    // runs ahead of the carrier
    public void A_guard_blocks_for_the_carrier_and_a_receiver_runs_ahead(PlayerPosition position, float opponentX, Direction way)
    {
        LineUp(position, 2, opponentX);
        var carrier = Field.AddPlayer(9, team2: true, new Player { Id = 7 });
        AdvanceTime(0.1);
        GiveBall(carrier);
        AdvanceTime(0.1);
        Assert.Equal(way, RunDirectionOf(player));
    }

    [Fact]
    public void The_director_replaces_a_players_tree_and_restores_it()
    {
        LineUp(PlayerPosition.Centre, 2);
        new SceneObject("Director").AddComponent<ControlledBehaviourController>(director =>
            director.controlledBehaviourTree = TreeAsset.Load("controlled"));
        player.behavior!.StartControlledBehaviour();
        Throw(-1, 0, 0);
        Assert.True(Until(() => RunDirectionOf(player) == Direction.Left, atMost: 1) < 1);
        Assert.Equal((true, "controlled"), (player.behavior.usingControlledBehaviour, player.behavior.behaviorTree.Tree!.Name));
        player.behavior.StopControlledBehaviour();
        Assert.Equal((false, "centre"), (player.behavior.usingControlledBehaviour, player.behavior.behaviorTree.Tree!.Name));
    }

    private void LineUp(PlayerPosition position, float x, float? opponentX = null, BehaviourSettings? settings = null)
    {
        new SceneObject("Team states").AddComponent<TeamStates>();
        settings ??= new BehaviourSettings { EvadeChance = 0, JumpCollectChance = 0, ChaseEvadeJumpChance = 0 };
        Field.Match.behaviourSettings = [settings];
        player = Field.AddPlayer(x, team2: true);
        Field.AddPlayer(-9, team2: true);
        Field.AddPlayer(opponentX ?? x - 1);
        AdvanceTime(0.1);
        player.behavior!.UseUnifiedAI = false;
        player.behavior.AssignRole(position, Play.PlayerType.Default);
    }

    private void Throw(float x, float y, float vx, float vy = 0)
    {
        Field.Match.preventBallCollection = true;
        var ball = Field.AddBall(x, y);
        (ball.rb.Velocity, ball.inThrow) = (new(vx, vy, 0), true);
    }
}
