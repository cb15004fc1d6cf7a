namespace FumbleStar;

/// <summary>
/// Base of tasks that guard an area in front of the team's own end zone. The ball's position moves or lengthens this area.
/// </summary>
public abstract class DefencePostTask : ActionTask
{
    /// <summary>
    /// The guarded area moves or grows by all of <see cref="defencePositionRange"/> if the ball is at this x, and by nothing if it is at
    /// −BallRange.
    /// </summary>
    private const float BallRange = 20;

    public Shared<float> defencePositionRange = 0; // the area moves or grows with the ball's position, by this distance at most
    public float offset, tolerance;                // greatest distance from the middle of the area is offset + tolerance

    /// <summary>
    /// How far the guarded area moves or grows now. The farther right the ball is, the more; 0 for a ball at the left end of the field. The
    /// value is negative for team 2.
    /// </summary>
    protected float RangeAdjustment => Ball is { } ball && defencePositionRange > 0
        ? defencePositionRange * thisPlayer.forward.Sign() * Maths.Normalize(-BallRange, BallRange, 0f, 1, ball.rb.Position.X)
        : 0;
}
