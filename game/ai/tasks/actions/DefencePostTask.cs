namespace FumbleStar;

/// <summary>Knows a place before the own end zone that goes by where the ball is.</summary>
public abstract class DefencePostTask : ActionTask
{
    /// <summary>How far from the middle the ball is where its influence begins and ends.</summary>
    private const float BallRange = 20;

    public Shared<float> defencePositionRange = 0; // the most that the ball changes
    public float offset, tolerance;                // what counts as being there, both together

    /// <summary>What the ball adds: nothing at the left end of the field, everything at the right one. Team 2 subtracts it.</summary>
    protected float RangeAdjustment => Ball is { } ball && defencePositionRange > 0
        ? defencePositionRange * thisPlayer.forward.Sign() * Maths.Normalize(-BallRange, BallRange, 0f, 1, ball.rb.Position.X)
        : 0;
}
