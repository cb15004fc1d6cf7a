namespace FumbleStar;

/// <summary>
/// Base of tasks that guard a stretch of the field before the own end zone. The stretch changes with the ball's position.
/// </summary>
public abstract class DefencePostTask : ActionTask
{
    /// <summary>Greatest distance of the ball from the middle of the field at which its position still changes the stretch.</summary>
    private const float BallRange = 20;

    public Shared<float> defencePositionRange = 0; // greatest change of the stretch by the ball's position
    public float offset, tolerance;                // their sum is the greatest distance from the middle of the stretch

    /// <summary>
    /// Change of the stretch by the ball's position: 0 at the left end of the field, greatest at the right end. Negative for team 2.
    /// </summary>
    protected float RangeAdjustment => Ball is { } ball && defencePositionRange > 0
        ? defencePositionRange * thisPlayer.forward.Sign() * Maths.Normalize(-BallRange, BallRange, 0f, 1, ball.rb.Position.X)
        : 0;
}
