using Engine;
using FumbleStar;
using Orvane.Extensions;

namespace Tests;

/// <summary>
/// Conditions and queries of behaviour trees. The player stands at x 2 and attacks to the left. Two opponents stand at −6 and 5, a teammate
/// at 9, and the ball lies at 3.
/// </summary>
public class TreeQueryTests : CharacterFixture
{
    private readonly PlayerController self, near, far, teammate;

    public TreeQueryTests()
    {
        Field.Match.fieldLength = 40;
        new SceneObject("Team states").AddComponent<TeamStates>();
        (far, near) = (Field.AddPlayer(-6), Field.AddPlayer(5));
        (self, teammate) = (Field.AddPlayer(2, team2: true), Field.AddPlayer(9, team2: true));
        Field.AddBall(3, -2);
        Field.Match.preventBallCollection = true;
        Field.Match.team2AIController = new SceneObject("Team").AddComponent<TeamAIController>(team => team.team2 = true);
        Field.Match.team2AIController.SetChasingPlayer(self);
        AdvanceTime(0.1);
    }

    [Theory]
    [InlineData("IsAIActive", true)]
    [InlineData("UserNotControlling", true)]
    [InlineData("CheckMatchState State=playing NotEquals=true", false)]
    [InlineData("CheckPlayerState State=Idling", true)]
    [InlineData("CheckPlayerType Type=Default", true)]
    [InlineData("CheckOtherPlayerState State=Idling NotEquals=true", false)] // no other player given
    [InlineData("IsPlayerBlocking", false)]
    [InlineData("IsPlayerColliding", false)]
    [InlineData("IsTeamCelebrating checkOpponents=true", false)]
    [InlineData("NoOneInPossession", true)]
    [InlineData("OpponentsInPossession", false)]
    [InlineData("TeamInPossession", false)]
    [InlineData("ThisPlayerInPossession", false)]
    [InlineData("AmIClosestToBall", true)]
    [InlineData("AmIChasing teamNumber=2", true)]
    [InlineData("AmIChasing teamNumber=3", false)]
    [InlineData("AmIDefending teamNumber=2", false)]
    [InlineData("AmIMarking teamNumber=2", false)]
    [InlineData("CompareDifference variableA=4 variableB=4 comparisonType=NotEqualTo", false)]
    [InlineData("CompareDifference variableA=1 variableB=4 comparisonValue=2", true)]
    [InlineData("SharedFloatComparison variableA=1 variableB=1 comparisonType=LessThanOrEqualTo", true)]
    [InlineData("SharedFloatComparison variableA=1 variableB=1", false)]
    [InlineData("CompareRandom value=0", false)]
    [InlineData("CompareRandom value=1", true)]
    [InlineData("ComparePosition positionA=-3 positionB=1 teamNumber=2", true)]
    [InlineData("ComparePosition positionA=1 positionB=1 teamNumber=2", false)]
    [InlineData("XPositionZoneComparison xPosition=-10 zoneIndex=3 teamNumber=2", true)] // a zone includes its ends
    [InlineData("XPositionZoneComparison xPosition=-10 zoneIndex=3 teamNumber=2 comparisonType=OutsideZone", false)]
    [InlineData("PositionZoneComparison zoneIndex=3 teamNumber=1", false)]
    [InlineData("PositionZoneComparison zoneIndex=2 teamNumber=1", true)]
    [InlineData("PositionZoneComparison zoneIndex=7 comparisonType=OutsideZone", false)] // there is no such zone
    [InlineData("PositionQuarterComparison xPosition=-16 quarterIndex=5 teamNumber=2", true)] // behind the end that the team attacks
    [InlineData("PositionQuarterComparison xPosition=-16 quarterIndex=4 teamNumber=2", false)]
    public void Tree_conditions_check_the_state_of_the_match_and_its_players(string question, bool holds) =>
        Assert.Equal(holds ? TaskResult.Success : TaskResult.Failure, Ask(question).Result);

    /// <summary>
    /// The team's AI is stopped. The user steers the player, which celebrates at x 0, and the near opponent has the ball.
    /// </summary>
    [Theory]
    [InlineData("IsAIActive", false)]
    [InlineData("UserNotControlling", false)]
    [InlineData("CheckPlayerState State=Idling", false)]
    [InlineData("IsTeamCelebrating", true)]
    [InlineData("IsTeamCelebrating checkOpponents=true", false)]
    [InlineData("NoOneInPossession", false)]
    [InlineData("OpponentsInPossession", true)]
    [InlineData("AmIClosestToBall", false)]
    [InlineData("CheckInterruptStatus", true)]
    [InlineData("sequence\n    GetBallOwner storeValue=Who\n    CheckOtherPlayerState otherPlayerObject=Who State=Idling", true)]
    [InlineData("sequence\n    GetBallOwner storeValue=Who\n"
        + "    not CheckDistance otherObject=Who comparisonType=LessThan distanceValue=2", true)]
    public void Conditions_change_when_the_user_steers_and_an_opponent_has_the_ball(string question, bool holds)
    {
        Field.Match.stopTeam2Ai = self.isUserControlling = self.behavior!.interrupt = true;
        self.SetState(PlayerState.Celebrating);
        self.anchorRigidbody.Transform.SetPositionX(0);
        Field.Match.preventBallCollection = false;
        GiveBall(near);
        Assert.Equal(holds ? TaskResult.Success : TaskResult.Failure, Ask(question).Result);
    }

    [Theory]
    [InlineData("GetBallPosition storeValue=X", 3)]
    [InlineData("GetBallVelocity xVelocity=X", 2, 0.5)]
    [InlineData("GetClosestEnemy storeClosestEnemyPosition=X", 5)]
    [InlineData("GetClosestEnemy storeClosestEnemyPosition=X onlyCheckFacingDirection=true", -6)]
    [InlineData("GetThisPlayerPosition storeValue=X", 2)]
    [InlineData("GetVariedValue VariedValue=X OriginalValue=7 Variation=0", 7)]
    [InlineData("GetRandomPointInZone storeValue=X zoneIndex=2 teamNumber=2", -1)]
    [InlineData("GetRandomPointInQuarter storeValue=X quarterIndex=4 teamNumber=2", -15, 5)]
    public void Queries_store_positions_and_speeds_in_variables(string question, float expected, float tolerance = 0.1f)
    {
        Field.Match.levelSetting.centerZone = new(1, 1);
        TeamStates.instance!.Init();
        Field.Match.ball!.rb.Velocity = new(2, 0, 0);
        var tree = Ask(question);
        Assert.Equal(TaskResult.Success, tree.Result);
        Assert.Equal(expected, tree.Variables.Find<float>("X")!.Value, tolerance);
    }

    [Theory]
    [InlineData("GetFieldQuarterFromXPos xPosition=-20 teamNumber=1", 1)]
    [InlineData("GetFieldQuarterFromXPos xPosition=-0.1 teamNumber=1", 2)]
    [InlineData("GetFieldQuarterFromXPos xPosition=0 teamNumber=1", 3)]
    [InlineData("GetFieldQuarterFromXPos xPosition=25 teamNumber=1", 4)]
    [InlineData("GetFieldQuarterFromXPos xPosition=19 teamNumber=2", 1)]
    [InlineData("GetThisPlayerIndex", 1)]
    [InlineData("GetThisPlayerTeamNumber", 2)]
    public void Queries_store_field_quarters_and_player_numbers_in_variables(string question, int expected) =>
        Assert.Equal(expected, Ask($"{question} storeValue=N").Variables.Find<int>("N")!.Value);

    [Fact]
    public void Queries_find_the_requested_player()
    {
        Assert.Same(near.Object, Found("GetClosestEnemyObject storeValue=Who"));
        Assert.Same(self.Object, Found("GetTeammateClosestToBall storeValue=Who"));
        Assert.Same(self.Object, Found("GetChasingPlayer chasingTeammate=Who teamNumber=2"));
        Assert.Null(Found("GetFarthestTeammate storeValue=Who")); // no teammate is ahead
        Assert.Null(Found("GetTeamRoleObject storeValue=Who characterRole=Centre"));
        Assert.Equal(100, Ask("GetTeamRolePosition storeValue=X characterRole=Centre").Variables.Find<float>("X")!.Value);

        teammate.behavior!.AssignRole(PlayerPosition.Centre, Play.PlayerType.Default);
        Assert.Same(teammate.Object, Found("GetTeamRoleObject storeValue=Who characterRole=Centre"));
        Assert.Equal(9, Ask("GetTeamRolePosition storeValue=X characterRole=Centre").Variables.Find<float>("X")!.Value, 0.1f);
        teammate.anchorRigidbody.Transform.SetPositionX(-2);
        Assert.Same(teammate.Object, Found("GetFarthestTeammate storeValue=Who C=true"));
        Assert.Null(Found("GetFarthestTeammate storeValue=Who WR=true"));
        Assert.False(Ask("GetThisPlayerTracking storeValue=Yes").Variables.Find<bool>("Yes")!.Value);
        self.behavior!.StartTracking(far);
        Assert.True(Ask("GetThisPlayerTracking storeValue=Yes").Variables.Find<bool>("Yes")!.Value);
        Assert.Same(far.Object, Found("GetTrackedPlayer storeValue=Who"));
        Field.Match.preventBallCollection = false;
        GiveBall(near);
        Assert.Same(near.Object, Found("GetBallOwner storeValue=Who"));
    }

    [Fact]
    public void GetFieldQuarterFromObject_returns_the_quarter_of_another_player()
    {
        Assert.Equal(TaskResult.Failure, Ask("GetFieldQuarterFromObject storeValue=N targetObject=Who").Result); // no target object given
        var tree = Ask("sequence\n    GetClosestEnemyObject storeValue=Who\n"
            + "    GetFieldQuarterFromObject storeValue=N targetObject=Who teamNumber=2");
        Assert.Equal(2, tree.Variables.Find<int>("N")!.Value);
    }

    [Fact]
    public void GetMentalityAndPlayStyle_returns_the_directors_mentality()
    {
        Assert.Equal(TaskResult.Failure, Ask("GetMentalityAndPlayStyle storeMentality=N").Result);
        CurrentGame.Instance.Team1Score = 7;
        new SceneObject("Director").AddComponent<ControlledBehaviourController>();
        AdvanceTime(0.1);
        Assert.Equal((int)Mentality.Offensive, Ask("GetMentalityAndPlayStyle storeMentality=N").Variables.Find<int>("N")!.Value);
    }

    [Fact]
    public void GetAISettings_copies_the_difficulty_settings_to_variables()
    {
        Field.Match.behaviourSettings = [new BehaviourSettings { EvadeDistance = 4 }];
        Assert.Equal(4f, Ask("float EvadeDistance\nGetAISettings").Variables.Find<float>("EvadeDistance")!.Value);
    }

    [Fact]
    public void CooldownTimer_succeeds_once_in_each_cooldown_time()
    {
        var tree = Ask("CooldownTimer cooldownTime=0.5");
        Assert.Equal(TaskResult.Success, tree.Result);
        AdvanceTime(0.02);
        Assert.InRange(Until(() => tree.Result == TaskResult.Success), 0.44, 0.56);
    }

    private SceneObject? Found(string question) => Ask(question).Variables.Find<SceneObject>("Who")!.Value;

    private BehaviorTree Ask(string question)
    {
        var tree = self.behavior!.behaviorTree;
        tree.Play(new TreeAsset("test", $"float X\nint N\nbool Yes\nobject Who\n{question}"));
        tree.Enabled = true;
        AdvanceTime(0.02);
        return tree;
    }
}
