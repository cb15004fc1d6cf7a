namespace FumbleStar;

/// <summary>Base of tasks that guard a place in front of the own end zone, which shifts with the ball.</summary>
public abstract class DefencePostTask : ActionTask
{
    /// <summary>Greatest distance of the ball from the middle of the field at which it still shifts the place.</summary>
    private const float BallRange = 20;

    public Shared<float> defencePositionRange = 0; // greatest shift of the place
    public float offset, tolerance;                // the character may stand as far from the place as the sum of both

    /// <summary>Shift by the ball: 0 at the left end of the field, the whole range at the right end. Negative for team 2.</summary>
    protected float RangeAdjustment => Ball is { } ball && defencePositionRange > 0
        ? defencePositionRange * thisPlayer.forward.Sign() * Maths.Normalize(-BallRange, BallRange, 0f, 1, ball.rb.Position.X)
        : 0;
}
