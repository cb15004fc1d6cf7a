namespace FumbleStar;

/// <summary>Tackles an opponent who waits near this character's own end zone, by chance, when the ball comes near that opponent.</summary>
public sealed class TackleGoalHanger : ActionTask
{
    /// <summary>A character in its own half is near its own end zone if it is at least this far from the middle of the field.</summary>
    private const float OwnEndDistance = 12;

    public Shared<float> tackleOffBallChance = 0;                                         // chance of a tackle, 0 to 1

    // Greatest distance from this character to the opponent, and from the opponent to the ball.
    public Shared<float> tackleDistanceTowards = 0, minBallDistanceForOffBallTackle = 0;
    public Shared<bool> onlyTackleOffBallInThrow = false;

    protected override TaskResult Play()
    {
        if (Ball is not { } ball || onlyTackleOffBallInThrow && !ball.inThrow || !IsInOwnEnd || !TeamMayTackle) return TaskResult.Failure;
        if (NearestOpponent(ThisX, out var distance) is not { } opponent || distance > tackleDistanceTowards) return TaskResult.Failure;
        var distanceToBall = Vector3.Distance(opponent.anchorRigidbody.Position, ball.rb.Position);
        if (distanceToBall > minBallDistanceForOffBallTackle) return TaskResult.Failure;
        if (!GameRandom.NextBool(tackleOffBallChance)) return TaskResult.Failure;
        thisPlayer.ChangeFacingDirection(Towards(ThisX, opponent.X));
        thisPlayer.Tackle();
        return TaskResult.Success;
    }

    private bool IsInOwnEnd => thisPlayer.ForwardX <= -OwnEndDistance;
}
