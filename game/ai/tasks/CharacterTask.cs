using Orvane.Physics;

namespace FumbleStar;

/// <summary>Base of tasks for a character in a match.</summary>
public abstract class CharacterTask : BehaviorTask
{
    /// <summary>Character to steer; null for the character that runs the tree.</summary>
    public Shared<SceneObject?> targetCharacter = new();

    private PlayerController? character;
    private LevelController? level;

    /// <summary>Character that this task steers. Never null in <see cref="Play"/>.</summary>
    protected PlayerController thisPlayer => character!;

    protected PlayerBehavior? behavior => thisPlayer.behavior;

    /// <summary>The match. Never null in <see cref="Play"/>.</summary>
    protected LevelController levelController => level!;

    /// <summary>Result if there is no character or no match.</summary>
    protected virtual TaskResult WithoutCharacter => TaskResult.Failure;

    protected override void OnWake()
    {
        character = (targetCharacter.Value.OrNull() ?? Tree.Object).GetComponent<PlayerController>();
        level = LevelController.instance;
    }

    protected sealed override TaskResult OnTick() => character is null || level is null ? WithoutCharacter : Play();

    /// <summary>Does the task's work of one frame.</summary>
    protected abstract TaskResult Play();

    // --- The match as this character's team sees it ---

    protected bool IsTeam1 => thisPlayer.isPlayer1;

    /// <summary>True if a user plays for this character's team.</summary>
    protected bool HasUser => levelController.HasUser(thisPlayer.InTeam2);

    protected List<PlayerController> Teammates => levelController.TeammatesOf(thisPlayer);
    protected List<PlayerController> Opponents => levelController.OpponentsOf(thisPlayer);
    protected TeamAIController? TeamController => IsTeam1 ? levelController.team1AIController : levelController.team2AIController;

    /// <summary>Returns the controller of a team; null for an unknown number.</summary>
    /// <param name="teamNumber">1 for the team that attacks to the right, 2 for the other one.</param>
    protected TeamAIController? ControllerOf(int teamNumber) => teamNumber switch
    {
        1 => levelController.team1AIController,
        2 => levelController.team2AIController,
        _ => null,
    };

    /// <summary>The ball; null if none is on the field.</summary>
    protected Ball? Ball => levelController.ball;

    /// <summary>Character that holds the ball; null for none.</summary>
    protected PlayerController? BallOwner => Ball?.Owner;

    /// <summary>X of the ball or its carrier. If they are in the air, x of the place where they will land. 0 without a ball.</summary>
    protected float BallX =>
        Ball is not { } ball ? 0
        : ball.Owner is not { } owner ? ball.LandingAt().X
        : owner.onGround ? owner.X
        : LandingOf(owner.anchorRigidbody.Position, owner.anchorRigidbody.Velocity, Ball.CatchingHeight).X;

    /// <summary>
    /// Velocity of a ball carrier along the field, in units a second. 0 if the ball is loose or its carrier is in the air.
    /// </summary>
    protected float BallSpeed => BallOwner is { onGround: true } owner ? owner.anchorRigidbody.Velocity.X : 0;

    /// <summary>Greatest number of physics steps for which a flight is predicted.</summary>
    private const int MaxPredictedSteps = 100;

    /// <summary>
    /// Returns where an object in the air comes down to a height, or where it is after <see cref="MaxPredictedSteps"/> steps.
    /// </summary>
    protected static Vector3 LandingOf(Vector3 position, Vector3 velocity, float height) =>
        LandingPositionCalculator.CalculateLandingPosition(position.AsVector2(), velocity, height, MaxPredictedSteps);

    /// <summary>X of an object along the field.</summary>
    /// <param name="child">Use the object's first child, unless the object is a character.</param>
    protected static float XOf(SceneObject thing, bool child = false) =>
        thing.GetComponent<PlayerController>() is { } player ? player.X
        : child && thing.Transform.ChildCount > 0 ? thing.Transform.Child(0).Position.X
        : thing.Transform.Position.X;

    protected float ThisX => thisPlayer.X;

    /// <summary>Returns true if a position along the field is nearer to the opponents' end than another one.</summary>
    protected bool IsAhead(float position, float otherPosition) => IsTeam1 ? position > otherPosition : position < otherPosition;

    /// <summary>Returns the opponent who is nearest to x along the field; null if there is none.</summary>
    /// <param name="distance">Distance to that opponent; <paramref name="maxDistance"/> if there is none.</param>
    /// <param name="maxDistance">Only opponents nearer than this count.</param>
    /// <param name="onlyStanding">Ignore opponents who fall, lie or get up.</param>
    /// <param name="onlyInFront">Ignore opponents behind this character's back.</param>
    protected PlayerController? NearestOpponent(
        float x, out float distance, float maxDistance = FarAway, bool onlyStanding = true, bool onlyInFront = false)
    {
        PlayerController? nearest = null;
        distance = maxDistance;
        foreach (var opponent in Opponents)
        {
            if (onlyStanding && opponent.isRagdolling || onlyInFront && thisPlayer.DistanceInFacingDirection(opponent.X) < 0) continue;
            var gap = MathF.Abs(opponent.X - x);
            if (gap < distance) (nearest, distance) = (opponent, gap);
        }
        return nearest;
    }

    /// <summary>Greater than any distance on the field.</summary>
    protected const float FarAway = 100;

    protected static TaskResult ToResult(bool holds) => holds ? TaskResult.Success : TaskResult.Failure;

    // --- The buttons ---

    /// <summary>Presses the button for a direction, and releases the other one.</summary>
    protected void Press(Direction direction) => thisPlayer.running.Press(direction);

    /// <summary>Mirrors a direction for team 2, as trees write directions for team 1.</summary>
    protected Direction OwnDirection(Direction direction) => IsTeam1 ? direction : direction.Opposite();

    protected static Direction Towards(float from, float to) => to > from ? Direction.Right : Direction.Left;
}

/// <summary>Task that tests a condition or stores a value, always within one tick.</summary>
public abstract class ConditionalTask : CharacterTask
{
    /// <summary>True if the test may be repeated while a later action runs. Not for random tests, which would soon abort it.</summary>
    protected virtual bool CanBeRepeated => true;

    protected internal sealed override bool IsTest => CanBeRepeated;
}
