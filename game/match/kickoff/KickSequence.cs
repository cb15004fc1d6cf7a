namespace FumbleStar;

/// <summary>Controls what happens before and after the two taps of a kick. Derived classes are for kick-offs and for drop kicks.</summary>
internal abstract class KickSequence(KickMeter meter)
{
    protected KickMeter Meter => meter;
    protected static LevelController Match => LevelController.instance!;

    /// <summary>Called when the meter starts to wait for the first tap.</summary>
    public virtual void Begin() { }

    /// <summary>Called each frame while the meter is active.</summary>
    public virtual void Update() { }

    /// <summary>Runs after the second tap, until the kicker kicks the ball. For a kick-off, this is the run-up.</summary>
    public abstract IEnumerator<Wait> Approach();

    /// <summary>Called when the kicker swings the leg.</summary>
    /// <param name="rocket">True if the kick is strong enough for a rocket.</param>
    public abstract void Swing(bool rocket);

    public virtual void OnBallKicked(float force) { }

    /// <summary>Called after the kick, when all characters may take the ball. After a kick-off, play begins here.</summary>
    public virtual IEnumerable<Wait> ContinuePlay() => [];
}

/// <summary>
/// A kick-off from the tee, at the start of a match or after a score. The kicker runs up to the ball, and the other characters follow a
/// moment later.
/// </summary>
internal sealed class KickOffSequence(KickMeter meter) : KickSequence(meter)
{
    private const float EverybodyRunsDelay = 0.4f, PlayDelay = 0.1f;

    /// <summary>Greatest power that the commentator calls a small kick.</summary>
    private const float LargestSmallPower = 0.6f;

    private bool IsRunningUp => Meter.Stage == KickStage.Approach;

    public override void Begin()
    {
        Meter.kicker?.PreKickoff();
        CurrentGame.Instance.StartKickoff();
    }

    public override void Update()
    {
        if (!Meter.aiMode && !Meter.Clock.Paused) Meter.countdown.Step(Meter.Clock.Delta, Meter.Clock.RealDelta);
        if (Meter.setAngle || Meter.setPower || IsRunningUp) Meter.HoldBall();
        if (IsRunningUp && MathF.Abs(Meter.kicker!.X - Meter.ballXPos) <= Meter.animateKickWhenDistanceFromBall)
            Meter.StartRoutine(Meter.Kick());
    }

    public override IEnumerator<Wait> Approach()
    {
        SoundController.instance?.ChargingPunt();
        Meter.kicker!.Run(Meter.kicker.forward);
        yield return Wait.Seconds(EverybodyRunsDelay);
        while (IsRunningUp)
        {
            foreach (var character in Match.AllCharacters) character.Run(character.forward);
            yield return Wait.PhysicsStep;
        }
    }

    public override void Swing(bool rocket)
    {
        CurrentGame.Instance.Kickoff();
        if (rocket) CommentaryController.instance?.RocketKick();
        else if (Meter.power > LargestSmallPower) CommentaryController.instance?.BigPunt();
        else CommentaryController.instance?.SmallPunt();
    }

    public override void OnBallKicked(float force) => Meter.Tee?.Fly(Meter.kicker!.forward, force, Meter.teeDestructionDelay);

    public override IEnumerable<Wait> ContinuePlay()
    {
        Match.aiActive = true;
        foreach (var character in Match.AllCharacters)
        {
            if (character != Meter.kicker) character.StopRun();
            character.SetState(PlayerState.Idling);
        }
        yield return Wait.Seconds(PlayDelay);
        if (Meter.restart) Match.GameRestarted();
        else Match.GameStarted();
    }
}

/// <summary>
/// A kick without a run-up: a drop kick during play, or a kick in a kicking game. The kicker waits until the ball has touched the ground.
/// </summary>
internal sealed class DropKickSequence(KickMeter meter) : KickSequence(meter)
{
    public override IEnumerator<Wait> Approach()
    {
        while (Match.ball is { dropKickBallHitGround: false }) yield return Wait.NextFrame;
        if (Match.ball is null) Meter.Cancel();
        else Meter.StartRoutine(Meter.Kick());
    }

    public override void Swing(bool rocket) => CommentaryController.instance?.Punting();
}
