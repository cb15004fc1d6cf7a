namespace FumbleStar;

/// <summary>
/// The kick-off: two taps, one for the angle and one for the power, then the kicker runs up and everybody after it.
/// Whoever kicks for the computer taps for itself.
/// </summary>
public sealed class KickMeter : Component
{
    /// <summary>Heights of the ball on the tee, and of the tee itself.</summary>
    private const float BallHeight = -1.8f, TeeHeight = -2.26f;

    private const float EverybodyRunsDelay = 0.4f, PlayDelay = 0.1f, NobodyCatchesTime = 0.3f;

    /// <summary>Kicks up to this power are small ones.</summary>
    private const float SmallPower = 0.6f;

    /// <summary>Raised when the ball flies and everybody may take it.</summary>
    public static event Action? OnKick;

    // --- Chosen where the scene is built ---

    public float animateKickWhenDistanceFromBall = 0.9f; // the kicker kicks this near to the ball
    public float kickerDistanceFromBall = 2, teamDistanceFromKicker = 1.6f, positionalSpace = 1.6f; // how the teams line up
    public float teeDestructionDelay = 3;                // seconds
    public LinearAngleMeter angleMeter = new();
    public LinearFillMeter powerMeter = new();
    public Template teePrefab = TeeTemplate.Tee;

    // --- This kick-off ---

    public PlayerController? kicker;
    public bool setAngle, setPower;     // the tap that is awaited
    public bool angleSet, powerSet;     // what has been tapped
    public float angle, power;          // degrees, and 0 to 1
    public bool kickOffTaken;
    public bool restart;                // play has begun before
    public bool aiMode;                 // the computer kicks
    public bool spotKickMode;           // from wherever the kicker is, in the middle of play
    public float ballXPos;
    public float enemyPositionDistance; // from the ball to the other team
    public readonly List<float> team1SpawnPositions = [], team2SpawnPositions = [];
    public Color team2Color1, team2Color2;

    private TeeController? tee;
    private bool kicking, doingKick;

    private static LevelController Match => LevelController.instance!;
    private static LevelSettings Settings => Match.levelSetting;

    // --- Before ---

    /// <summary>Where everybody stands when this team kicks from there.</summary>
    public void SetPositions(float xPos, bool team2)
    {
        ballXPos = xPos;
        Transform.Position = new Vector3(xPos, Transform.Position.Y, 0);
        var (kicking, waiting) = team2 ? (team2SpawnPositions, team1SpawnPositions) : (team1SpawnPositions, team2SpawnPositions);
        kicking.Clear();
        waiting.Clear();
        for (var place = 1; place <= Match.spawnPos.Length; place++)
        {
            var distance = kickerDistanceFromBall + (place < Match.spawnPos.Length ? teamDistanceFromKicker : 0);
            kicking.Add(xPos - (distance - positionalSpace * place));
            waiting.Add(xPos - (enemyPositionDistance + positionalSpace * place));
        }
    }

    public void SetUpKick()
    {
        if (spotKickMode) return;
        tee.OrNull()?.Object.Destroy();
        tee = teePrefab.Spawn(new Vector3(ballXPos, TeeHeight, 0)).GetComponent<TeeController>();
        Match.ball.OrNull()?.LeaveOwner();
        HoldBall();
        PositionPlayers();
    }

    private void PositionPlayers()
    {
        if (kicker is null) return;
        Match.aiActive = false;
        aiMode = kicker.isPlayer1 ? Match.spectateMode : Match.GameType != GameType.LocalMultiplayer;
        foreach (var character in Match.Everybody)
        {
            character.ChangeFacingDirection(character.forward);
            character.SetState(PlayerState.Init);
        }
    }

    public void Initialize()
    {
        angleMeter.Initialize();
        powerMeter.Initialize();
        if (!spotKickMode) HoldBall();
    }

    private void HoldBall()
    {
        if (Match.ball.OrNull() is not { } ball) return;
        ball.physicsActive = false;
        ball.rb.Kinematic = true;
        ball.rb.Transform.Position = new Vector3(ballXPos, BallHeight, 0);
        ball.rb.Transform.Rotation = Angles.InPlane(90);
    }

    public void StartKickOff()
    {
        (setAngle, setPower, angleSet, powerSet, kickOffTaken, kicking, doingKick) = (true, false, false, false, false, false, false);
        angleMeter.charging = true;
        kicker?.PreKickoff();
        UIPlayerController.OnAnyButton += Tap;
        if (spotKickMode) return;
        Match.preventBallCollection = true;
        CurrentGame.Instance.StartKickoff();
        if (aiMode) StartRoutine(KickForComputer());
    }

    public void ShowTeamName(string name) { }

    // --- The taps ---

    private void Tap(ButtonState state)
    {
        if (state == ButtonState.Down && !aiMode) SetValue();
    }

    private IEnumerator<Wait> KickForComputer()
    {
        yield return Wait.Seconds(World.Chance.Range(0.5f, 2));
        SetValue();
        yield return Wait.Seconds(World.Chance.Range(0.5f, 2));
        SetValue();
    }

    /// <summary>Takes the angle as it is now, or after that the power.</summary>
    public void SetValue()
    {
        if (setAngle)
        {
            angle = angleMeter.smoothAngle;
            (setAngle, angleSet, setPower) = (false, true, true);
            (angleMeter.charging, powerMeter.charging) = (false, true);
        }
        else if (setPower)
        {
            power = powerMeter.smoothFill;
            (setPower, powerSet, powerMeter.charging) = (false, true, false);
            if (!spotKickMode) StartRoutine(RunUp());
        }
    }

    protected override void OnFrame()
    {
        angleMeter.Step(Clock.Delta);
        powerMeter.Step(Clock.Delta);
        if (!spotKickMode && (setAngle || setPower || kicking)) HoldBall();
        if (!kicking || doingKick || kicker is null || spotKickMode) return;
        if (MathF.Abs(kicker.anchorRigidbody.Position.X - ballXPos) <= animateKickWhenDistanceFromBall) StartRoutine(Kick());
    }

    protected override void OnDisable() => UIPlayerController.OnAnyButton -= Tap;

    // --- The kick ---

    private IEnumerator<Wait> RunUp()
    {
        kicking = true;
        kicker!.Run(kicker.forward);
        yield return Wait.Seconds(EverybodyRunsDelay);
        while (kicking)
        {
            foreach (var character in Match.Everybody)
                if (character != kicker || !doingKick) character.Run(character.forward);
            yield return Wait.PhysicsStep;
        }
    }

    private IEnumerator<Wait> Kick()
    {
        doingKick = true;
        var ball = Match.ball!;
        kicker!.StopRun();
        CurrentGame.Instance.Kickoff();
        ball.TemporarilyDisableCollection();
        kicking = false;
        var rocket = power > Settings.rocketEffectMinimumKickoffPower;
        if (rocket)
        {
            ball.RocketRelease();
            CommentaryController.instance?.RocketKick();
        }
        else if (power > SmallPower) CommentaryController.instance?.BigPunt();
        else CommentaryController.instance?.SmallPunt();
        ball.ForceBallPlayable();
        yield return Wait.PhysicsStep;

        var force = float.Lerp(Settings.kickOffMinForce, Settings.kickOffMaxForce, power);
        kicker.KickOff(ball, angle, force, rocket);
        if (tee.OrNull() is { } kicked) kicked.Fly(kicker.forward, force, teeDestructionDelay);
        yield return Wait.RealSeconds(NobodyCatchesTime);

        Match.preventBallCollection = false;
        kickOffTaken = true;
        angleSet = powerSet = false;
        OnKick?.Invoke();
        Match.KickOff();
        if (!spotKickMode) LetEverybodyPlay();
        yield return Wait.Seconds(PlayDelay);
        StartPlay();
    }

    private void LetEverybodyPlay()
    {
        Match.aiActive = true;
        foreach (var character in Match.Everybody)
        {
            if (character != kicker) character.StopRun();
            character.SetState(PlayerState.Idling);
        }
    }

    private void StartPlay()
    {
        if (!spotKickMode)
        {
            if (restart) Match.GameRestarted();
            else Match.GameStarted();
        }
        Match.touchControls?.ActivateControls();
        kicker?.ApplyButtonStates();
        kicker = null;
        Object.SetActive(false);
    }

    /// <summary>There will be no kick.</summary>
    public void Cancel()
    {
        StopRoutines();
        setAngle = setPower = angleSet = powerSet = kicking = doingKick = restart = false;
        kicker = null;
        tee.OrNull()?.Object.Destroy();
        Object.SetActive(false);
    }
}
