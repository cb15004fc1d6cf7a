namespace FumbleStar;

/// <remarks>Temporary behaviour: shadowing an opponent before a tackle, and staying back while the ball is at the other end.</remarks>
public sealed partial class PlayerBehavior
{
    // --- Shadowing ---

    public float preventRetrackingTime = 0.5f; // seconds after shadowing until the character can shadow an opponent again

    private float minTrackTime, maxTrackTime;
    private float preventTrackingTimer;

    public bool trackingPlayer => trackedPlayerController is not null;
    public PlayerController? trackedPlayerController { get; private set; }
    public float trackingTimer { get; private set; }

    /// <summary>Seconds of shadowing until the character tackles.</summary>
    public float trackingTackleTime { get; private set; }

    public void StartTracking(PlayerController trackPlayer)
    {
        if (preventTrackingTimer > 0) return;
        (trackedPlayerController, trackingTimer) = (trackPlayer, 0);
        trackingTackleTime = GameRandom.Range(minTrackTime, maxTrackTime);
    }

    public void StopTracking()
    {
        trackedPlayerController = null;
        preventTrackingTimer = preventRetrackingTime;
    }

    private void UpdateTracking()
    {
        if (trackingPlayer)
        {
            trackingTimer += Clock.Delta;
            if (trackedPlayerController.OrNull() is null) StopTracking();
        }
        if (preventTrackingTimer >= 0) preventTrackingTimer -= Clock.Delta;
    }

    // --- Staying back ---

    private float hangBackChance, maxHangBackTime, minHangBackXPosition, maxHangBackXPosition;
    private float hangBackTimer, currentHangBackTime;
    private float prevBallPosition = 0.1f;

    public bool hangBack { get; private set; }

    /// <summary>X of the place near its own end zone where the character waits while it stays back.</summary>
    public float hangBackXPosition { get; private set; }

    /// <summary>
    /// May make a character of team 2 stay back near its own end for a while. Called when the character has caught the ball.
    /// </summary>
    /// <param name="force">True to stay back in any case, false to decide by chance.</param>
    public void TriggerHangBack(bool force)
    {
        if (team2 && LevelController.instance is { } match && (force || GameRandom.NextBool(hangBackChance))) StartHangBack(match);
    }

    private void StartHangBack(GameplayController match)
    {
        SetHangBack(true);
        (hangBackTimer, currentHangBackTime) = (0, GameRandom.Range(0, maxHangBackTime));
        hangBackXPosition = (match.OwnEndOf(thisPlayer)?.Position.X ?? 0) - GameRandom.Range(minHangBackXPosition, maxHangBackXPosition);
    }

    /// <summary>
    /// Makes the character stay back, by chance, when the ball crosses into the opponents' half. Ends this when the time is up.
    /// </summary>
    private void UpdateHangBack(GameplayController match)
    {
        var ballPosition = match.ball?.rb.Position.X ?? 0;
        if (!hangBack && ballPosition <= 0 && prevBallPosition > 0 && GameRandom.NextBool(hangBackChance)) StartHangBack(match);
        if (hangBack)
        {
            hangBackTimer += Clock.Delta;
            if (hangBackTimer >= currentHangBackTime) SetHangBack(false);
        }
        prevBallPosition = ballPosition;
    }

    private void SetHangBack(bool back)
    {
        hangBack = back;
        SetVariableIfExists("HangBack", back);
    }
}
