namespace Tools;

/// <summary>Collects the statistics of a simulated match. The match counts some of them itself. This class measures the others.</summary>
internal sealed class MatchRecorder : IDisposable
{
    private const float LeastMovement = 0.3f; // shortest distance that counts as movement

    /// <summary>Where and when a character last moved, to measure for how long it is stuck.</summary>
    private sealed class Trace
    {
        public Vector3 Place;
        public double Since;
    }

    private readonly LevelController match;
    private readonly MatchMetrics metrics = new();
    private readonly Dictionary<PlayerController, Trace> traces = [];
    private readonly HashSet<OVCharacterController> diving = [], jumpDiving = [];
    private readonly TeamRecorder home, away;
    private readonly BallRecorder ball;
    private readonly LandingPredictionRecorder landingPredictions;
    private readonly CameraRecorder camera;
    private readonly ControlRecorder control;
    private double lastHeldAt, actingSeconds;

    public MatchRecorder(LevelController match)
    {
        this.match = match;
        (home, away) = (new(match, team2: false), new(match, team2: true));
        (ball, landingPredictions) = (new(match, metrics), new(match, metrics));
        (camera, control) = (new(match), new(match, metrics));
        OVCharacterController.OnCharacterQuickThrow.Add(CountPass);
        OVCharacterController.OnCharacterReleasedThrow.Add(CountPass);
        OVCharacterController.OnCharacterStateChanged.Add(RecordDive);
        OVCharacterController.OnCharacterCollision.Add(CountHit);
        OVCharacterController.OnAttachmentDropped.Add(Drop);
    }

    public void Dispose()
    {
        OVCharacterController.OnCharacterQuickThrow.Remove(CountPass);
        OVCharacterController.OnCharacterReleasedThrow.Remove(CountPass);
        OVCharacterController.OnCharacterStateChanged.Remove(RecordDive);
        OVCharacterController.OnCharacterCollision.Remove(CountHit);
        OVCharacterController.OnAttachmentDropped.Remove(Drop);
    }

    private TeamMetrics TeamOf(OVCharacterController character) => character.isPlayer1 ? metrics.home : metrics.away;

    private void CountPass(OVCharacterController thrower)
    {
        if (thrower.IsHoldingThrowable()) TeamOf(thrower).passesTried++;
    }

    private void Drop(OVCharacterController character, AttachableController attachable) => ball.Drop();

    // --- Dives: tackles if they hit, evades if they miss ---

    private void RecordDive(OVCharacterController character, PlayerState state)
    {
        if (state is PlayerState.Tackling or PlayerState.GrappleTackling)
        {
            diving.Add(character);
            if (!character.onGround) jumpDiving.Add(character);
            return;
        }
        if (diving.Remove(character) && match.ballOwner is { } carrier && character.IsOpponent(carrier)) TeamOf(carrier).evades++;
        jumpDiving.Remove(character);
    }

    private void CountHit(OVCharacterController tackler, OVCharacterController tackled)
    {
        diving.Remove(tackler);
        if (jumpDiving.Remove(tackler)) TeamOf(tackler).airTackles++;
    }

    // --- Each frame of play ---

    /// <summary>Records a frame. Call this after each frame of the match.</summary>
    public void RecordFrame()
    {
        var now = match.World.Clock.Time;
        if (match.gameState != GameState.playing)
        {
            traces.Clear();
            lastHeldAt = now;
            ball.Pause();
            camera.Pause();
            control.Pause();
            return;
        }
        var delta = match.World.Clock.Delta;
        metrics.played += delta;
        if (match.controllingPlayer1 is { IsAnimated: true, hasTackled: false }) actingSeconds += match.World.Clock.RealDelta;
        if (match.ballOwner is not null) lastHeldAt = now;
        RecordStuck(now - lastHeldAt);
        foreach (var character in match.AllCharacters) RecordMovement(character, now);
        home.RecordFrame(delta);
        away.RecordFrame(delta);
        ball.RecordFrame(delta);
        landingPredictions.RecordFrame(delta);
        camera.RecordFrame(delta);
        control.RecordFrame();
    }

    /// <summary>Measures for how long a character is stuck. Standing still on purpose doesn't count.</summary>
    private void RecordMovement(PlayerController character, double now)
    {
        var place = character.playerBody.Position;
        if (!float.IsFinite(place.X + place.Y)) EngineLog.Error($"{character} has an invalid position: {place}.");
        if (!traces.TryGetValue(character, out var trace)) traces[character] = trace = new Trace { Since = now };
        var resting = character.state == PlayerState.Idling && character.running.PressedDirection is null;
        if (resting || Vector3.Distance(place, trace.Place) > LeastMovement) (trace.Place, trace.Since) = (place, now);
        RecordStuck(now - trace.Since);
    }

    private void RecordStuck(double seconds) => metrics.longestStuck = Math.Max(metrics.longestStuck, seconds);

    /// <summary>Returns the statistics after the end of the match.</summary>
    public MatchMetrics Finish()
    {
        var (stats, game) = (match.GetTeamMatchStats(), CurrentGame.Instance);
        Fill(metrics.home, game.Team1Score, static pair => pair.X);
        Fill(metrics.away, game.Team2Score, static pair => pair.Y);
        home.Fill(metrics.home);
        away.Fill(metrics.away);
        metrics.winShare = game.Leader switch { WinningTeam.Player1 => 1, WinningTeam.Player2 => 0, _ => 0.5 };
        metrics.acting = actingSeconds / match.World.Clock.RealTime;
        metrics.looseBallShare = metrics.loose.Sum / Math.Max(1, metrics.played);
        camera.Fill(metrics);
        return metrics;

        void Fill(TeamMetrics team, int points, Func<Vector2, float> own)
        {
            team.points = points;
            (team.touchdowns, team.fieldGoals) = (own(stats.Touchdowns), own(stats.FieldGoals));
            (team.rushYards, team.passYards) = (own(stats.RushYards), own(stats.PassYards));
            (team.passesCaught, team.interceptions) = (own(stats.CompletedPasses), own(stats.Interceptions));
            team.tackles = own(stats.Tackles);
        }
    }
}
