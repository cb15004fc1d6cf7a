namespace FumbleStar;

/// <summary>Near the own end zone, brings down an opponent who waits there for the ball, when it comes to him.</summary>
public sealed class TackleGoalHanger : ActionTask
{
    /// <summary>Where the own end begins, seen from the middle.</summary>
    private const float OwnEnd = 12;

    public Shared<float> tackleOffBallChance = 0;                                         // 0 to 1
    public Shared<float> tackleDistanceTowards = 0, minBallDistanceForOffBallTackle = 0;  // so near the opponent, and the ball to him
    public Shared<bool> onlyTackleOffBallInThrow = false;

    protected override TaskResult Play()
    {
        if (Ball is not { } ball || onlyTackleOffBallInThrow && !ball.inThrow || !IsInOwnEnd || !TeamMayTackle) return TaskResult.Failure;
        if (NearestOpponent(ThisX, out var distance) is not { } opponent || distance > tackleDistanceTowards) return TaskResult.Failure;
        if (Vector3.Distance(opponent.anchorRigidbody.Position, ball.rb.Position) > minBallDistanceForOffBallTackle) return TaskResult.Failure;
        if (!Chance.Passes(tackleOffBallChance)) return TaskResult.Failure;
        thisPlayer.ChangeFacingDirection(Towards(ThisX, opponent.X));
        thisPlayer.Tackle();
        return TaskResult.Success;
    }

    private bool IsInOwnEnd => thisPlayer.Advance <= -OwnEnd;
}
