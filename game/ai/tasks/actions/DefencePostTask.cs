namespace FumbleStar;

/// <summary>Base of tasks that guard a place in front of the own end zone, which shifts with the ball.</summary>
public abstract class DefencePostTask : ActionTask
{
    /// <summary>The place shifts while the x of the ball is between minus and plus this.</summary>
    private const float BallRange = 20;

    public Shared<float> defencePositionRange = 0; // greatest shift
    public float offset, tolerance;                // their sum is how near counts as being there

    /// <summary>Shift by the ball: 0 at the left end of the field, the whole range at the right end. Negative for team 2.</summary>
    protected float RangeAdjustment => Ball is { } ball && defencePositionRange > 0
        ? defencePositionRange * thisPlayer.forward.Sign() * Maths.Normalize(-BallRange, BallRange, 0f, 1, ball.rb.Position.X)
        : 0;
}
