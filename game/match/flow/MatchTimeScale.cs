namespace FumbleStar;

/// <summary>Controls the speed of time in a match: normal, frozen for a moment after a hit, or paused by the user.</summary>
internal sealed class MatchTimeScale(GameplayController match)
{
    /// <summary>Change of the time scale per real second, at the beginning and end of a pause.</summary>
    private const float ScaleChangeRate = 6;

    private const float TackleFreezeShare = 0.5f;

    public bool Paused { get; private set; }

    /// <summary>True while time slows down into a pause or speeds up after it.</summary>
    public bool Changing { get; private set; }

    private float freezeTime; // seconds left of a freeze after a hit

    private Clock Clock => match.World.Clock;
    private LevelSettings Settings => match.levelSetting;

    /// <summary>Sets the normal speed of play at the start of a match.</summary>
    public void Begin()
    {
        Settings.gameTimescale = Settings.defaultTimescale;
        Clock.SetScale(TimeReason.NormalSpeed, Settings.gameTimescale);
    }

    /// <summary>Removes all changes of the time scale.</summary>
    public void End()
    {
        foreach (var reason in Enum.GetValues<TimeReason>()) Clock.ClearScale(reason);
        Paused = Changing = false;
        freezeTime = 0;
    }

    // --- The user's pause ---

    public void Pause()
    {
        if (Paused || Changing) return;
        Paused = Changing = true;
        if (match.PausePanel is { } panel)
        {
            panel.allowResume = false;
            panel.ShowPauseMenu();
        }
        match.touchControls?.Cover(true);
    }

    public void Resume()
    {
        if (!Paused || Changing) return;
        Paused = false;
        Changing = true;
        match.PausePanel?.HidePauseMenu();
        match.touchControls?.Cover(false);
    }

    /// <summary>Ends a pause at once.</summary>
    public void ResumeAtOnce()
    {
        if (Paused) match.PausePanel?.HidePauseMenu();
        match.touchControls?.Cover(false);
        Paused = Changing = false;
        Clock.ClearScale(TimeReason.Pause);
    }

    // --- Hits ---

    /// <summary>
    /// Shakes the camera when the character with the ball is tackled. Time freezes more briefly than at other shakes, as there are many
    /// tackles.
    /// </summary>
    public void ShakeOnTackle(OVCharacterController tackler)
    {
        var strength = Settings.cameraShakeScaleTackleByStrength ? 0.5f + tackler.StrengthShare : 1;
        Shake(Settings.cameraShakeOnTackle * strength, TackleFreezeShare);
    }

    /// <summary>Shakes the camera, and freezes time while it shakes.</summary>
    /// <param name="length">Share of the usual duration.</param>
    public void Shake(float amplitude, float length = 1)
    {
        if (amplitude <= 0) return;
        freezeTime = length * match.World.GameRandom.Range(Settings.cameraShakeMinDuration, Settings.cameraShakeMaxDuration);
        Clock.SetScale(TimeReason.HitFreeze, 0);
        if (match.cameraShake is { } shaker) (shaker.shakeDuration, shaker.shakeAmount, shaker.shaking) = (freezeTime, amplitude, true);
    }

    private void EndFreeze()
    {
        freezeTime = 0;
        Clock.ClearScale(TimeReason.HitFreeze);
        if (match.cameraShake is { } shaker) shaker.shaking = false;
    }

    // --- Each frame ---

    public void Update()
    {
        Clock.SetScale(TimeReason.NormalSpeed, Settings.gameTimescale);
        if (Changing) ChangeSpeed();
        if (freezeTime > 0 && (freezeTime -= Clock.RealDelta) <= 0) EndFreeze();
    }

    private void ChangeSpeed()
    {
        var speed = Clock.Scale + (Paused ? -ScaleChangeRate : ScaleChangeRate) * Clock.RealDelta;
        if (Paused ? speed > 0 : speed < Settings.gameTimescale)
        {
            Clock.SetScale(TimeReason.Pause, speed);
            return;
        }
        Changing = false;
        if (!Paused) Clock.ClearScale(TimeReason.Pause);
        else
        {
            Clock.SetScale(TimeReason.Pause, 0);
            if (match.PausePanel is { } panel) panel.allowResume = true;
        }
    }
}
