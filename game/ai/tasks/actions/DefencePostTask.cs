namespace FumbleStar;

/// <summary>
/// Base of tasks that guard a stretch of the field before the own end zone. The stretch changes with the ball's position.
/// </summary>
public abstract class DefencePostTask : ActionTask
{
    /// <summary>Ball positions from −BallRange to BallRange change the stretch by 0 to <see cref="defencePositionRange"/>.</summary>
    private const float BallRange = 20;

    public Shared<float> defencePositionRange = 0; // greatest change of the stretch by the ball's position
    public float offset, tolerance;                // their sum is the greatest distance from the middle of the stretch

    /// <summary>
    /// Change of the stretch by the ball's position. It grows from the left end of the field to the right end, and is negative for team 2.
    /// </summary>
    protected float RangeAdjustment => Ball is { } ball && defencePositionRange > 0
        ? defencePositionRange * thisPlayer.forward.Sign() * Maths.Normalize(-BallRange, BallRange, 0f, 1, ball.rb.Position.X)
        : 0;
}
