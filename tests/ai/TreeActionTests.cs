using Engine;
using FumbleStar;
using Direction = FumbleStar.Direction;

namespace Tests;

/// <summary>
/// Tree actions that make a single move, run to a place or turn. The player stands in the middle and attacks to the left.
/// </summary>
public class TreeActionTests : ActionFixture
{
    private readonly PlayerController player, opponent;

    public TreeActionTests()
    {
        new SceneObject("Team states").AddComponent<TeamStates>();
        (player, opponent) = (Field.AddPlayer(0, team2: true), Field.AddPlayer(-1));
        AdvanceTime(0.1);
    }

    [Theory]
    [InlineData("PerformRun direction=Left", TaskResult.Success, PlayerState.Running, Direction.Right)] // directions are those of team 1
    [InlineData("PerformJump", TaskResult.Success, PlayerState.Jumping, null)]
    [InlineData("PerformTackle", TaskResult.Success, PlayerState.Tackling, null)]
    [InlineData("PerformJumpTackle minTime=1 maxTime=1", TaskResult.Success, PlayerState.Jumping, null)]
    [InlineData("PerformFlip", TaskResult.Success, PlayerState.Idling, null)]        // a flip needs a jump before it
    [InlineData("PerformQuickThrow", TaskResult.Failure, PlayerState.Idling, null)]  // without a ball
    [InlineData("PerformJumpThrow", TaskResult.Success, PlayerState.Idling, null)]
    [InlineData("PerformPass", TaskResult.Failure, PlayerState.Idling, null)]        // no receiver
    [InlineData("PerformIdle", TaskResult.Success, PlayerState.Idling, null)]
    [InlineData("PerformDive", TaskResult.Failure, PlayerState.Idling, null)]
    [InlineData("PerformKick", TaskResult.Running, PlayerState.Idling, null)]
    [InlineData("RunToTargetPosition targetPosition=-5", TaskResult.Success, PlayerState.Running, Direction.Left)]
    // hangBack stops the player before the middle.
    [InlineData("RunToTargetPosition targetPosition=-5 hangBack=true", TaskResult.Success, PlayerState.Idling, null)]
    [InlineData("RunToTargetPosition targetPosition=1 tolerance=1", TaskResult.Success, PlayerState.Idling, null)]
    [InlineData("RunToRandomPointInZone zoneIndex=3", TaskResult.Failure, PlayerState.Running, Direction.Left)] // still on its way
    [InlineData("DefendEndZone defencePositionOffset=5", TaskResult.Success, PlayerState.Running, Direction.Right)]
    [InlineData("DefendEndZone defencePositionOffset=15", TaskResult.Success, PlayerState.Idling, null)]
    [InlineData("MarkPlayer", TaskResult.Failure, PlayerState.Idling, null)]         // no opponent to mark yet
    public void Tree_actions_start_their_move_if_it_is_possible(string action, TaskResult result, PlayerState state, Direction? way)
    {
        Field.AddBall(12, 0);
        Assert.Equal((result, state, way), (Act(player, action), player.state, RunDirectionOf(player)));
    }

    [Theory]
    [InlineData("PerformFlip", PlayerState.Flipping)]
    [InlineData("PerformJumpTackle minTime=0.1 maxTime=0.1", PlayerState.Tackling)]
    public void Flips_and_jump_tackles_start_in_the_air(string action, PlayerState state)
    {
        player.Jump();
        Assert.True(Until(() => !player.onGround, atMost: 1) < 1);
        Act(player, action);
        Assert.True(Until(() => player.state == state, atMost: 0.2) < 0.2);
    }

    [Theory]
    [InlineData("PerformThrow chargeTime=0.5", 0.5)]
    [InlineData("PerformThrow chargeTime=9 allowEvadingEvemy=true forceThrowEnemyRange=2", 0)] // a near opponent forces the throw
    [InlineData("PerformThrow chargeMethod=Power power=0", 0)]
    [InlineData("PerformThrow chargeMethod=Power power=1", 1.2)]                               // more power than the player has
    [InlineData("PerformQuickThrow", 0)]
    [InlineData("PerformJumpThrow forceQuickThrow=true", 0.3)]
    public void Each_kind_of_throw_releases_the_ball_after_its_charge_time(string action, double seconds)
    {
        Field.Match.levelSetting.chargeThrowMinForce = 5;
        Field.Match.levelSetting.chargeThrowMaxForce = 99;
        var ball = GiveBall(player);
        Act(player, action);
        Assert.InRange(Until(() => ball.Owner is null), seconds, seconds + 0.45);
    }

    [Fact]
    public void An_aborted_throw_leaves_the_ball_in_the_hand()
    {
        var ball = GiveBall(player);
        Act(player, """
            selector
                sequence
                    CheckPlayerType Type=OffencePasser
                    PerformIdle
                PerformThrow chargeTime=3
            """);
        AdvanceTime(0.3);
        Assert.True(player.chargingLongThrow);
        player.behavior!.AssignRole(PlayerPosition.Centre, Play.PlayerType.OffencePasser);
        AdvanceTime(0.1);
        Assert.Equal((false, player), (player.chargingLongThrow, ball.Owner));
    }

    [Theory]
    [InlineData("FaceTowardsEndZone", Direction.Left)]
    [InlineData("FaceTowardsPosition targetPosition=4 teamNumber=2", Direction.Right)]
    [InlineData("FaceTowardsObject otherObject=Who teamNumber=2", Direction.Left)]
    public void FaceTowards_actions_turn_the_player_to_their_target(string action, Direction expected)
    {
        player.ChangeFacingDirection(expected.Opposite());
        Assert.Equal(TaskResult.Success, Act(player, $"sequence\n    GetClosestEnemyObject storeValue=Who\n    {action}"));
        Assert.Equal(expected, player.facingDirection);
    }

    [Fact]
    public void PerformPass_fails_once_a_throw_has_begun()
    {
        const string pass = "sequence\n    GetClosestEnemyObject storeValue=Who\n    PerformPass receiverObject=Who";
        GiveBall(player);
        Assert.Equal(TaskResult.Success, Act(player, pass));
        player.ChargingThrow();
        Assert.Equal(TaskResult.Failure, Act(player, pass));
    }

    [Fact]
    public void WaitCPU_delays_only_computer_controlled_players()
    {
        Assert.Equal(TaskResult.Running, Act(player, "WaitCPU waitMin=0.3 waitMax=0.3"));
        Assert.InRange(Until(() => player.behavior!.behaviorTree.Result == TaskResult.Success), 0.26, 0.34);
        Assert.Equal(TaskResult.Success, Act(player, "WaitCPU"));
        player.isUserControlling = true;
        Assert.Equal(TaskResult.Success, Act(player, "WaitCPU waitMin=1 waitMax=1"));
    }

    [Fact]
    public void Set_actions_change_the_state_of_the_player_and_its_team()
    {
        var (behavior, team) = (player.behavior!, Field.Match.team2AIController!);
        Act(player, "SetBlocking setValue=true");
        Act(player, "SetPlayerMentality mentality=Offensive");
        Act(player, "SetActionMessage actionMessage=\"Thinking\"");
        Act(player, "SetChasingPlayer teamNumber=3");
        Assert.Equal(
            (true, PlayerAIMentality.Offensive, "Thinking", null),
            (player.isBlocking, behavior.aiMentality, behavior.currentAction, team.chasingPlayer));
        Act(player, "SetChasingPlayer teamNumber=2");
        Assert.Same(player, team.chasingPlayer);

        Assert.Equal(TaskResult.Failure, Act(player, "SetTrackedPlayer trackPlayerObject=Who"));
        Act(player, "sequence\n    GetClosestEnemyObject storeValue=Who\n    SetTrackedPlayer trackPlayerObject=Who");
        Assert.Same(opponent, behavior.trackedPlayerController);
        Act(player, "SetTrackedPlayer StopTracking=true");
        Assert.False(behavior.trackingPlayer);
    }
}
