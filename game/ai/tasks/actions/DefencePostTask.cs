namespace FumbleStar;

/// <summary>
/// Base of tasks that guard an area in front of the team's own end zone. The ball's position moves or lengthens this area.
/// </summary>
public abstract class DefencePostTask : ActionTask
{
    /// <summary>
    /// x of the ball at which the guarded area has moved or grown by the whole <see cref="defencePositionRange"/>. While the ball is at
    /// −BallRange, the area has its usual place and length.
    /// </summary>
    private const float BallRange = 20;

    public Shared<float> defencePositionRange = 0; // greatest distance by which the guarded area moves or grows with the ball
    public float offset, tolerance;                // the character stays within offset + tolerance of the guarded area's middle

    /// <summary>
    /// Distance by which the guarded area moves or grows now: 0 while the ball is at the left end of the field, and greatest at the right
    /// end. Negative for team 2.
    /// </summary>
    protected float RangeAdjustment => Ball is { } ball && defencePositionRange > 0
        ? defencePositionRange * thisPlayer.forward.Sign() * Maths.Normalize(-BallRange, BallRange, 0f, 1, ball.rb.Position.X)
        : 0;
}
