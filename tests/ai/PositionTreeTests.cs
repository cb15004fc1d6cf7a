using Engine;
using FumbleStar;
using Direction = FumbleStar.Direction;

namespace Tests;

/// <summary>
/// What each position does that others leave in the computer's teams. He attacks to the left; a teammate is ahead of him,
/// and an opponent stands beside him.
/// </summary>
public class PositionTreeTests : ActionFixture
{
    private PlayerController player = null!;

    [Fact]
    public void A_full_back_brings_down_who_waits_for_a_pass_at_his_end()
    {
        LineUp(PlayerPosition.FullBack, 13);
        Throw(13.5f, 1, -1);
        Assert.True(Until(() => player.state == PlayerState.Tackling, atMost: 0.3) < 0.3);
    }

    [Fact]
    public void A_full_back_keeps_in_step_with_a_carrier_before_he_tackles_him()
    {
        LineUp(PlayerPosition.FullBack, 2, opponentX: -2, new BehaviourSettings { TrackPlayerChance = 1, TrackPlayerMinTime = 1, TrackPlayerMaxTime = 1 });
        var carrier = Field.Match.Player1Characters[0];
        GiveBall(carrier);
        Pass(0.3);
        Assert.Same(carrier, player.behavior!.trackedPlayerController);
        carrier.Run(Direction.Right);
        Assert.InRange(Until(() => player.state == PlayerState.Tackling, atMost: 2), 0.3, 1.2);
    }

    [Fact]
    public void A_quarter_back_throws_over_who_is_upon_him()
    {
        LineUp(PlayerPosition.QuarterBack, 2);
        var ball = GiveBall(player);
        Assert.True(Until(() => player.state == PlayerState.Jumping, atMost: 0.3) < 0.3);
        Assert.True(Until(() => ball.Owner is null, atMost: 1) < 1);
    }

    [Fact]
    public void A_centre_leaps_at_passes()
    {
        LineUp(PlayerPosition.Centre, 2);
        var feet = player.anchorRigidbody.Position;
        Throw(feet.X - 1.4f + 3 * 0.8f, feet.Y + 2 - 2 * 0.8f + 9.81f * 0.32f, -3, 2);
        Assert.True(Until(() => player.state == PlayerState.Jumping, atMost: 0.2) < 0.2);
    }

    [Theory]
    [InlineData(PlayerPosition.OffensiveGuard, 8, Direction.Right)] // to the opponent who is nearest to the carrier
    [InlineData(PlayerPosition.OffensiveGuard, -2, Direction.Left)]
    [InlineData(PlayerPosition.WideReceiver, 8, Direction.Left)]    // ahead
    public void Guards_and_receivers_help_the_carrier(PlayerPosition position, float opponentX, Direction way)
    {
        LineUp(position, 2, opponentX);
        var carrier = Field.AddPlayer(9, team2: true, new Player { Id = 7 });
        Pass(0.1);
        GiveBall(carrier);
        Pass(0.1);
        Assert.Equal(way, WayOf(player));
    }

    [Fact]
    public void An_opponent_for_beginners_takes_his_time()
    {
        LineUp(PlayerPosition.Centre, 2);
        player.behavior!.AssignBehaviour(0, TreeAsset.Load("tutorial"), applyDifficultySetting: true);
        Throw(-8, 0, 0);
        Assert.InRange(Until(() => WayOf(player) == Direction.Left), 0.7, 1.6);
    }

    [Fact]
    public void The_director_can_take_somebody_over()
    {
        LineUp(PlayerPosition.Centre, 2);
        new SceneObject("Director").AddComponent<ControlledBehaviourController>(director => director.controlledBehaviourTree = TreeAsset.Load("controlled"));
        player.behavior!.StartControlledBehaviour();
        Throw(-1, 0, 0);
        Assert.True(Until(() => WayOf(player) == Direction.Left, atMost: 1) < 1);
        Assert.Equal((true, "controlled"), (player.behavior.usingControlledBehaviour, player.behavior.behaviorTree.Tree!.Name));
        player.behavior.StopControlledBehaviour();
        Assert.Equal((false, "centre"), (player.behavior.usingControlledBehaviour, player.behavior.behaviorTree.Tree!.Name));
    }

    private void LineUp(PlayerPosition position, float x, float? opponentX = null, BehaviourSettings? settings = null)
    {
        new SceneObject("Team states").AddComponent<TeamStates>();
        Field.Match.behaviourSettings = [settings ?? new BehaviourSettings { EvadeChance = 0, JumpCollectChance = 0, ChaseEvadeJumpChance = 0 }];
        player = Field.AddPlayer(x, team2: true);
        Field.AddPlayer(-9, team2: true);
        Field.AddPlayer(opponentX ?? x - 1);
        Pass(0.1);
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
