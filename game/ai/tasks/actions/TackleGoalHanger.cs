namespace FumbleStar;

/// <summary>Near the own end zone, may tackle the nearest opponent when the ball comes near him.</summary>
public sealed class TackleGoalHanger : ActionTask
{
    /// <summary>Distance from the middle of the field from which on the character is near its own end zone.</summary>
    private const float OwnEndDistance = 12;

    public Shared<float> tackleOffBallChance = 0;                                         // chance of a tackle, 0 to 1
    public Shared<float> tackleDistanceTowards = 0, minBallDistanceForOffBallTackle = 0;  // greatest distance to opponent; from him to ball
    public Shared<bool> onlyTackleOffBallInThrow = false;

    protected override TaskResult Play()
    {
        if (Ball is not { } ball || onlyTackleOffBallInThrow && !ball.inThrow || !IsInOwnEnd || !TeamMayTackle) return TaskResult.Failure;
        if (NearestOpponent(ThisX, out var distance) is not { } opponent || distance > tackleDistanceTowards) return TaskResult.Failure;
        if (Vector3.Distance(opponent.anchorRigidbody.Position, ball.rb.Position) > minBallDistanceForOffBallTackle) return TaskResult.Failure;
        if (!GameRandom.NextBool(tackleOffBallChance)) return TaskResult.Failure;
        thisPlayer.ChangeFacingDirection(Towards(ThisX, opponent.X));
        thisPlayer.Tackle();
        return TaskResult.Success;
    }

    private bool IsInOwnEnd => thisPlayer.ForwardX <= -OwnEndDistance;
}
