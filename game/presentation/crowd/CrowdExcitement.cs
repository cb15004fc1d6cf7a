namespace FumbleStar;

/// <summary>
/// Lets the crowd react to play. The crowd gets louder as a runner nears the goal line, stands up during a long pass, and applauds the
/// catch. If team 2 intercepts a long pass of team 1, the crowd boos.
/// </summary>
public sealed class CrowdExcitement : Component
{
    /// <summary>Distance that a throw must have flown before the fans stand up.</summary>
    private const float LongPassDistance = 6;

    /// <summary>Seconds after a long pass until the fans sit down again.</summary>
    private const float StandingTime = 1.8f;

    /// <summary>
    /// TensionDistance: distance from the goal line at which the tension begins to rise. The others limit its change per second.
    /// </summary>
    private const float TensionDistance = 18, TensionRisePerSecond = 3, TensionFallPerSecond = 1;

    private bool isStanding;
    private double standingUntil;

    protected override void OnWake() => Subscribe(GameplayController.OnBallCaught, ReactToCatch);

    protected override void OnFrame()
    {
        if (CrowdController.instance is not { } crowd) return;
        crowd.Tension = Math.Clamp(
            TensionForCarrier, crowd.Tension - TensionFallPerSecond * Clock.Delta, crowd.Tension + TensionRisePerSecond * Clock.Delta);
        // Fans stand up for passes only during play, because scores have their own cheers.
        if (LevelController.instance is not { gameState: GameState.playing } match) isStanding = false;
        else if (match.ball is { inThrow: true } ball && MathF.Abs(ball.rb.Position.X - ball.ThrowPosX) > LongPassDistance) StandUp(crowd);
        else if (isStanding && Clock.Time > standingUntil)
        {
            isStanding = false;
            crowd.ChangeCrowdState(CrowdGroup.CrowdState.Normal); // the fans sit down even if the sound is off
        }
    }

    /// <summary>Tension from 0 to 1: the nearer the ball carrier is to the goal line, the higher.</summary>
    private static float TensionForCarrier =>
        LevelController.instance is { gameState: GameState.playing } match && match.ball?.Owner is { } runner
            ? Math.Clamp(1 - (MatchField.GoalLine - runner.ForwardX) / TensionDistance, 0, 1)
            : 0;

    private void StandUp(CrowdController crowd)
    {
        standingUntil = Clock.Time + StandingTime;
        if (isStanding) return;
        isStanding = true;
        crowd.ChangeCrowdState(CrowdGroup.CrowdState.Cheering);
    }

    /// <summary>Applauds or boos the catch of a long pass.</summary>
    private void ReactToCatch(PlayerController receiver)
    {
        if (!isStanding || LevelController.instance is not { ball: { inThrow: true, Thrower: var thrower } } match) return;
        standingUntil = Clock.Time + StandingTime;
        // The crowd has no favourite in a match of two users.
        var isInterception = thrower is { isPlayer1: true } && receiver.InTeam2 && !match.IsTwoPlayer;
        CrowdController.instance?.React(isInterception ? CrowdReaction.Boos : CrowdReaction.Applause);
    }
}
