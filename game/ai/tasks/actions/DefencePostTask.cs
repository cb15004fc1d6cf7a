namespace FumbleStar;

/// <summary>
/// Base of tasks that guard an area in front of the team's own end zone. The ball's position moves or lengthens this area.
/// </summary>
public abstract class DefencePostTask : ActionTask
{
    /// <summary>
    /// The guarded area changes by all of <see cref="defencePositionRange"/> if the ball is at this x, and not at all at −BallRange.
    /// </summary>
    private const float BallRange = 20;

    public Shared<float> defencePositionRange = 0; // greatest distance by which the ball's position moves or lengthens the area
    public float offset, tolerance;                // greatest distance from the middle of the area is offset + tolerance

    /// <summary>
    /// Distance by which the ball's position moves or lengthens the guarded area. It is 0 with the ball at the left end of the field and
    /// greatest at the right end. For team 2, it is negative.
    /// </summary>
    protected float RangeAdjustment => Ball is { } ball && defencePositionRange > 0
        ? defencePositionRange * thisPlayer.forward.Sign() * Maths.Normalize(-BallRange, BallRange, 0f, 1, ball.rb.Position.X)
        : 0;
}
