namespace FumbleStar;

/// <remarks>Two moods that last for a while: shadowing an opponent before the tackle, and staying back while the ball is at the other end.</remarks>
public sealed partial class PlayerBehavior
{
    // --- Shadowing ---

    public float preventRetrackingTime = 0.5f; // seconds after one opponent in which it takes up no other

    private float minTrackTime, maxTrackTime;
    private float preventTrackingTimer;

    public bool trackingPlayer => trackedPlayerController is not null;
    public PlayerController? trackedPlayerController { get; private set; }
    public float trackingTimer { get; private set; }

    /// <summary>Seconds after which it tackles.</summary>
    public float trackingTackleTime { get; private set; }

    public void StartTracking(PlayerController trackPlayer)
    {
        if (preventTrackingTimer > 0) return;
        (trackedPlayerController, trackingTimer) = (trackPlayer, 0);
        trackingTackleTime = Chance.Range(minTrackTime, maxTrackTime);
    }

    public void StopTracking()
    {
        trackedPlayerController = null;
        preventTrackingTimer = preventRetrackingTime;
    }

    private void FollowTrackedPlayer()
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

    /// <summary>Where it waits.</summary>
    public float hangBackXPosition { get; private set; }

    /// <summary>Perhaps it keeps the ball back for a moment. Only team 2 does such things.</summary>
    /// <param name="force">Not perhaps, but certainly.</param>
    public void TriggerHangBack(bool force)
    {
        if (team2 && LevelController.instance is { } match && (force || Chance.Passes(hangBackChance))) StartHangBack(match);
    }

    private void StartHangBack(GameplayController match)
    {
        SetHangBack(true);
        hangBackTimer = 0;
        hangBackXPosition = (match.OwnEndOf(thisPlayer)?.Position.X ?? 0) - Chance.Range(minHangBackXPosition, maxHangBackXPosition);
    }

    /// <summary>Whenever the ball crosses into the opponents' half, a character may stay behind.</summary>
    private void FollowHangBack(GameplayController match)
    {
        var ballPosition = match.ball?.rb.Position.X ?? 0;
        if (!hangBack && ballPosition <= 0 && prevBallPosition > 0 && Chance.Passes(hangBackChance))
        {
            StartHangBack(match);
            currentHangBackTime = Chance.Range(0, maxHangBackTime);
        }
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
