namespace FumbleStar;

/// <summary>Jumps into the way of a thrown ball.</summary>
public sealed class InterceptPass : LooseBallTask
{
    public Shared<float> interceptPassChance = 0; // chance of a jump for the ball, 0 to 1

    protected override TaskResult Play()
    {
        if (Ball is not { Owner: null, inThrow: true } ball) return ToResult(BallOwner == thisPlayer);
        if (!thisPlayer.onGround) return TaskResult.Success;
        var ballAtJump = GetFutureBallPosition(jumpToYTime);
        if (WouldMeet(ballAtJump) && GameRandom.NextBool(interceptPassChance) && TeamController is { interceptAttemptAvailable: true } team)
        {
            team.InterceptAttempt();
            Press(Towards(ThisX, ball.rb.Position.X));
            thisPlayer.Jump();
        }
        else if (ballAtJump.X <= JumpedX) Press(Direction.Left); // a jump would end to the right of the ball, so run left first
        return TaskResult.Success;
    }
}
