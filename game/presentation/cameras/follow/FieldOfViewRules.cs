namespace FumbleStar;

/// <summary>
/// Field of view of the follow camera: wide between plays and while a player aims a throw, narrower while the carrier runs. After a run it
/// returns slowly to the default. After a throw it stays wide until a player runs.
/// </summary>
internal sealed class FieldOfViewRules(CameraFollow camera)
{
    /// <summary>Degrees added while a user's kick-off flies, to show the user's player as well as the receivers.</summary>
    private const float WideningAfterKick = 4;

    private FieldOfViewLerp throwing, waiting, running, returning;
    private float target;

    /// <summary>Vertical field of view in degrees.</summary>
    public float Now { get; private set; }

    public void Jump(float to) => Now = target = to;

    public void Step(float seconds, float share)
    {
        if (camera.allowFOVChange) UpdateTarget(seconds);
        else target = camera.defaultFOV;
        Now += (target + camera.fovModifier - Now) * share;
    }

    private void UpdateTarget(float seconds)
    {
        var wideEnough = camera.ViewOffset.Z <= camera.disableThrowingFOVWhenZModLessThan;
        if (wideEnough) target = camera.defaultFOV;
        throwing.Set(camera.throwing && !wideEnough, Now);
        var playBegan = waiting.Set(IsBetweenPlays, Now) && !waiting.On;
        var stopped = running.Set(camera.running, Now) && !running.On;
        var busy = throwing.On || waiting.On || running.On;
        if (busy || playBegan || stopped) returning.Set(!busy, Now);
        if (throwing.On) target = throwing.Advance(seconds, camera.throwingMaxFOV, camera.throwingLerpTime);
        if (waiting.On) target = waiting.Advance(seconds, KickOffFieldOfView, camera.kickoffLerpTime);
        if (running.On && !throwing.On) target = running.Advance(seconds, camera.runningMaxFOV, camera.runningLerpTime);
        if (!returning.On) return;
        target = returning.Advance(seconds, camera.defaultFOV, camera.returningLerpTime);
        if (returning.IsOver(camera.returningLerpTime)) returning.Set(false, Now);
    }

    private float KickOffFieldOfView => camera.kickoffMaxFOV + (CameraFollowPoint.SteeredByKicker is null ? 0 : WideningAfterKick);

    /// <summary>True between plays, and until the ball comes down after the kick-off.</summary>
    private static bool IsBetweenPlays => LevelController.instance is { } match
        && (match.gameState is GameState.ready or GameState.kickoff or GameState.celebrating || match.ball is { inKick: true });
}
