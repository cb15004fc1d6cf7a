namespace FumbleStar;

/// <summary>
/// The drop kick, a special move. Time slows down, and the user aims with two taps. The character drops the ball, and kicks it when it
/// bounces. Time scale and controls are always restored at the end, even if the move is cancelled.
/// </summary>
public sealed class SpecialAbility : Component, ISpecialEffect
{
    private const float DropKickTimescale = 0.2f;

    /// <summary>Real seconds in which time slows down before the kick, and speeds up after it.</summary>
    private const float TransitionTime = 0.3f;

    private PlayerController kicker = null!;
    private Routine? kickRoutine;

    private static LevelController Match => LevelController.instance!;
    private static KickOffController KickOff => Match.kickOffController!;
    private static KickMeter Meter => KickOff.kickMeter;

    public static SpecialAbility StartSpotKick(PlayerController kicker)
    {
        var ability = kicker.Object.GetOrAddComponent<SpecialAbility>();
        ability.kicker = kicker;
        ability.RestartRoutine(ref ability.kickRoutine, ability.SpotKick());
        return ability;
    }

    public void CancelSpotKick() => kickRoutine?.Stop();

    public void End() => CancelSpotKick();
    public void Cancel() => CancelSpotKick();

    private IEnumerator<Wait> SpotKick()
    {
        var physicsStep = Clock.PhysicsStep;
        try
        {
            TakePosition();
            KickOff.SpotKick(kicker);
            var speed = Match.levelSetting.gameTimescale;
            yield return Wait.For(StartRoutine(ChangeSpeed(speed, DropKickTimescale)));
            Clock.PhysicsStep = physicsStep * DropKickTimescale / speed; // shorter physics steps keep movement smooth in slow motion
            while (!Meter.powerSet && IsKicking) yield return Wait.NextFrame;
            if (!IsKicking) yield break;

            Match.ball?.LeaveOwner();
            Match.StopZoom();
            yield return Wait.For(StartRoutine(ChangeSpeed(DropKickTimescale, speed)));
            Clock.PhysicsStep = physicsStep;
            while (IsKicking) yield return Wait.NextFrame;
        }
        finally
        {
            Clock.PhysicsStep = physicsStep;
            Restore();
        }
    }

    /// <summary>True until the ball has been kicked or the kicker falls.</summary>
    private bool IsKicking => Meter.kicker == kicker && kicker.IsAnimated;

    /// <summary>True if a score has ended play, and the character reacts to it.</summary>
    private bool IsReactingToScore => kicker.state is PlayerState.Winning or PlayerState.Losing or PlayerState.Celebrating;

    private void TakePosition()
    {
        kicker.preparingDropKick = true;
        kicker.throwing.EndCharge(); // the character may be charging a throw
        kicker.StopEngagement(stopOther: true, setIdling: false);
        if (Match.controllingPlayer1 != kicker) Match.SwitchControllingPlayer(kicker);
        kicker.EndControlSwitchPreventAction(); // must come before PreventMoves, as it allows all moves again
        PreventMoves(true);
        kicker.StopRun();
        kicker.SetState(PlayerState.Init); // before the turn, as characters can't turn during a flip
        kicker.ChangeFacingDirection(kicker.forward);
        kicker.animator.Time = AnimationTime.Real;
        kicker.animatorController.SetTrigger("PreparingDropKick");
        (Match.ball!.inDropKick, Match.ball.dropKickBallHitGround) = (true, false);
        Match.StartZoom();
    }

    private void PreventMoves(bool prevented) =>
        kicker.preventIdling = kicker.preventRunning = kicker.preventJumping = kicker.preventTackling = kicker.preventThrowing = prevented;

    /// <summary>Changes the time scale gradually. Waits during a pause.</summary>
    private IEnumerator<Wait> ChangeSpeed(float from, float to)
    {
        for (var passed = 0f; passed < TransitionTime; passed += Clock.Paused ? 0 : Clock.RealDelta)
        {
            Clock.SetScale(TimeReason.SlowMotion, float.Lerp(from, to, passed / TransitionTime));
            yield return Wait.NextFrame;
        }
        Clock.SetScale(TimeReason.SlowMotion, to);
    }

    private void Restore()
    {
        StopRoutines(); // the time scale may still be changing
        Clock.ClearScale(TimeReason.SlowMotion);
        kicker.preparingDropKick = false;
        kicker.animator.Time = AnimationTime.PhysicsStep;
        if (!IsReactingToScore) PreventMoves(false);
        if (kicker.state == PlayerState.Init) kicker.SetState(PlayerState.Idling);
        if (LevelController.instance is not { } match) return; // the scene was unloaded
        if (Meter.kicker == kicker) Meter.Cancel();
        match.preventBallCollection = false;
        if (match.gameState == GameState.playing) match.touchControls?.ActivateControls();
        match.StopZoom();
        if (match.ball is { } ball) ball.inDropKick = ball.dropKickBallHitGround = false;
        kicker.ApplyButtonStates();
    }
}
