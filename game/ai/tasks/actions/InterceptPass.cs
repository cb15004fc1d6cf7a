namespace FumbleStar;

/// <summary>Jumps into the way of a thrown ball.</summary>
public sealed class InterceptPass : LooseBallTask
{
    public Shared<float> interceptPassChance = 0; // 0 to 1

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
        else if (ballAtJump.X <= JumpedX) Press(Direction.Left); // the ball will be to the left of a jump; otherwise wait for it
        return TaskResult.Success;
    }
}
