namespace FumbleStar;

/// <summary>
/// Supports a teammate who has the ball. The character furthest ahead runs away from opponents, to receive a pass. The others block
/// opponents. While the team is defensive, they may fall back to their own end instead.
/// </summary>
public sealed class BlockOrFindSpace : DefencePostTask
{
    /// <summary>Distance to the opponents' end zone within which a receiver runs on to the end of the field.</summary>
    private const float NearGoalDistance = 6;

    /// <summary>Distance that a receiver keeps from the end of the field.</summary>
    private const float FieldEndMargin = 1;

    private const float StandingSpeed = 0.1f; // units a second; slower opponents count as standing

    public Shared<bool> allowDefensiveMentality = false, hangBack = false;

    private bool wasFindingSpace;

    public BlockOrFindSpace() => tolerance = 1;

    protected override TaskResult Play()
    {
        if (BallOwner is not { } carrier || carrier == thisPlayer || thisPlayer.IsOpponent(carrier)) return TaskResult.Failure;
        var findsSpace = !IsTeammateAhead;
        if (wasFindingSpace && !findsSpace && thisPlayer.receiveRunning) thisPlayer.StopReceiveRunning();
        if (StaysBack(hangBack)) return StayBack();
        if (findsSpace) FindSpace(carrier);
        else if (allowDefensiveMentality && TeamController is { mentality: TeamMentality.Defensive }) FallBack();
        else Block(carrier);
        wasFindingSpace = findsSpace;
        return TaskResult.Success;
    }

    private bool IsTeammateAhead
    {
        get
        {
            foreach (var teammate in Teammates)
                if (teammate != thisPlayer && !teammate.isRagdolling && IsAhead(teammate.X, ThisX)) return true;
            return false;
        }
    }

    private void FindSpace(PlayerController carrier)
    {
        if (!wasFindingSpace) thisPlayer.StartReceiveRunning(carrier);
        if (MathF.Abs(GoalX - ThisX) is > 0 and < NearGoalDistance) RunOnOrLookBack();
        else if (NearestOpponent(ThisX, out _, onlyStanding: false) is { } opponent && SideOf(opponent) is { } side)
        {
            var speed = opponent.anchorRigidbody.Velocity.X;
            if (side == Direction.Right ? speed < StandingSpeed : speed > StandingSpeed) RunOrLookBack(side.Opposite(), side);
        }
    }

    private void RunOnOrLookBack()
    {
        var field = levelController.levelSetting.movementZone;
        if (IsTeam1 ? ThisX < field.Y - FieldEndMargin : ThisX > field.X + FieldEndMargin) thisPlayer.Run(thisPlayer.forward);
        else thisPlayer.ChangeFacingDirection(faceForwards: false);
    }

    /// <summary>Runs to the opponent who is nearest to the ball carrier.</summary>
    private void Block(PlayerController carrier)
    {
        if (NearestOpponent(carrier.X, out _, onlyStanding: false) is { } opponent && SideOf(opponent) is { } side)
            RunOrLookBack(side, side);
    }

    /// <summary>Returns the side on which an opponent stands; null if the opponent is nearer than the tolerance.</summary>
    private Direction? SideOf(PlayerController opponent) => DirectionTo(opponent.X, tolerance);

    private void RunOrLookBack(Direction runDirection, Direction opponentSide)
    {
        LogDecision(opponentSide == Direction.Right ? "Evading left while finding space" : "Evading right while finding space");
        if (thisPlayer.inputController.CanRun(runDirection)) thisPlayer.Run(runDirection);
        else thisPlayer.ChangeFacingDirection(faceForwards: false);
    }

    private void FallBack()
    {
        if (DirectionTo(OwnEndX + RangeAdjustment, offset + tolerance) is not { } direction) thisPlayer.StopRun();
        else if (thisPlayer.inputController.CanRun(direction)) thisPlayer.Run(direction);
        thisPlayer.ChangeFacingDirection(faceForwards: true);
    }
}
