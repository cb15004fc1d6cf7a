namespace FumbleStar;

/// <summary>Base of tasks that go for a loose ball. Predicts whether the character would meet the ball by a jump.</summary>
public abstract class LooseBallTask : ActionTask
{
    // A jump reaches the point (jumpX, jumpY), relative to the character, after jumpToYTime seconds. The character catches a ball that is
    // within jumpCatchAccuracy of that point.
    public Shared<float> jumpX = 0, jumpY = 0, jumpToYTime = 0, jumpCatchAccuracy = 0;

    /// <summary>Returns where the ball will be after some seconds of free flight.</summary>
    protected Vector2 GetFutureBallPosition(float time)
    {
        var body = Ball!.rb;
        var (position, velocity) = (body.Position, body.Velocity);
        var step = Clock.PhysicsStep;
        for (var steps = (int)MathF.Ceiling(time / step); steps > 0; steps--)
            thisPlayer.World.Physics.StepFlight(ref position, ref velocity, body.Drag, step);
        return position.AsVector2();
    }

    /// <summary>X that the character would reach by a jump.</summary>
    protected float JumpedX => ThisX + jumpX * thisPlayer.facingDirection.Sign();

    /// <param name="ball">Where the ball will be at the top of the jump.</param>
    protected bool WouldMeet(Vector2 ball) =>
        MathF.Abs(JumpedX - ball.X) < jumpCatchAccuracy
        && MathF.Abs(thisPlayer.anchorRigidbody.Position.Y + jumpY - ball.Y) < jumpCatchAccuracy;
}
