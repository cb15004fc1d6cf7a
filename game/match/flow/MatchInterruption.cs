namespace FumbleStar;

/// <summary>
/// Stops the match while the user has left the game, or while the server can't be reached. If the level settings say so, play is simulated
/// for the time that the user was away. The longer the absence, the more often team 2 scores.
/// </summary>
internal sealed class MatchInterruption(GameplayController match)
{
    private const float BoardDelay = 0.6f, BoardFade = 0.1f;

    private static readonly Vector2 CharacterXRange = new(-14, 14), CharacterYRange = new(1, 2);
    private static readonly Vector2 BallXRange = new(-10, 10), BallYRange = new(1, 5);

    private DateTimeOffset? userLeftAt;
    private bool isServerLost;
    private Opponent? opponent;

    private LevelSettings Settings => match.levelSetting;
    private CurrentGame Game => CurrentGame.Instance;

    // --- Begin and end of an interruption ---

    public void Begin(bool lostServer)
    {
        if (!isServerLost && userLeftAt is null) opponent = CurrentUser.Instance.user?.opponent;
        if (lostServer) isServerLost = true;
        else userLeftAt ??= match.Clock.Now;
        match.World.Clock.SetScale(TimeReason.Away, 0);
        if (!lostServer && Settings.usePlaySimulationOnAppPause) match.opening.Cover();
    }

    public void End(bool lostServer)
    {
        var absenceStart = lostServer ? null : userLeftAt;
        if (lostServer) isServerLost = false;
        else userLeftAt = null;
        if (!isServerLost && userLeftAt is null) match.World.Clock.ClearScale(TimeReason.Away);
        // Play is simulated only after the user was away, not after a lost connection.
        if (absenceStart is not { } since || !Settings.usePlaySimulationOnAppPause) return;
        match.timeScale.ResumeAtOnce();
        var seconds = (float)(match.Clock.Now - since).TotalSeconds;
        if (seconds > Settings.minSuspendTimeForPlaySimulation) SimulatePlay(seconds);
        match.StartRoutine(UncoverField());
    }

    /// <summary>Keeps the match's opponent when the server replaces the user's record during an absence.</summary>
    public void KeepOpponent(User user)
    {
        if (opponent is not null) user.opponent = opponent;
    }

    /// <summary>If the user was away while the match was loading, the match clock skips that time. Team 2 may score in it.</summary>
    public void SimulateMatchmakingTime()
    {
        if (!Settings.usePlaySimulationOnAppPause) return;
        if (GameSettings.Instance.GetFloat(FS2Settings.MATCHMAKING_TIMEOUT) is not (> 0 and var seconds)) return;
        GameSettings.Instance.SetFloat(FS2Settings.MATCHMAKING_TIMEOUT, 0); // so that a rematch doesn't skip the same time again
        seconds = MathF.Min(seconds, Game.MatchTime);
        SimulateTeam2Scores(seconds);
        Game.ElapsedMatchTime += seconds;
    }

    private IEnumerator<Wait> UncoverField()
    {
        yield return Wait.Seconds(BoardDelay);
        if (match.loadingBoard is not { } board) yield break;
        while (board.Color.A > 0)
        {
            board.Color = board.Color.WithAlpha(MathF.Max(0, board.Color.A - match.Clock.RealDelta / BoardFade));
            yield return Wait.NextFrame;
        }
    }

    // --- Simulated play ---

    private void SimulatePlay(float seconds)
    {
        if (match.miniGameMode || match.gameState == GameState.gameEnd) return;
        if (!match.finishedSpawningPlayers) return; // the teams are still spawning, so no play was missed
        match.StopRoutines();
        match.opening.End();
        match.GoalPanel?.HidePanel();
        seconds = Math.Clamp(seconds, 0, Game.MatchTime);
        SimulateTeam2Scores(seconds);
        var timeIsUp = Game.ElapsedMatchTime + seconds >= Game.MatchTime && !Game.SuddenDeath;
        if (timeIsUp && Game.Team1Score != Game.Team2Score)
        {
            EndMatch();
            return;
        }
        if (timeIsUp) Game.ActivateSuddenDeath();
        Game.ElapsedMatchTime += seconds;
        match.StartRoutine(ResumePlay());
    }

    /// <summary>Ends the match. A user who was away at the end isn't offered a rematch.</summary>
    private void EndMatch()
    {
        Game.ElapsedMatchTime = Game.MatchTime;
        GameSettings.Instance.SetBool(FS2Settings.DONT_SHOW_REMATCH, true);
        Game.EndCurrentMatch((int)(Game.Team2Score > Game.Team1Score ? WinningTeam.Player2 : WinningTeam.Player1));
    }

    private void SimulateTeam2Scores(float seconds)
    {
        var (shortest, longest) = (Settings.simulatedPlayScoreTime.X, Settings.simulatedPlayScoreTime.Y);
        if (longest <= 0) return; // simulated scores are switched off in the level settings
        while ((seconds -= MathF.Max(match.World.GameRandom.Range(shortest, longest), 1)) > 0)
        {
            if (match.Player2Characters.Count > 0)
            {
                var scorer = match.World.GameRandom.Pick(match.Player2Characters);
                match.statistics.Add(MatchEventType.Touchdown, scorer);
                DataManager.Instance.LevelController_OnPlayerScored(Direction.Left, scorer);
            }
            Game.CountTouchdown(Direction.Left);
        }
        Game.UpdateScore();
    }

    /// <summary>Resumes the match in the middle of play, at random positions if the level settings say so.</summary>
    private IEnumerator<Wait> ResumePlay()
    {
        match.teamSpawning.ReturnToPool();
        yield return Wait.NextFrame;
        match.scoring.EndScoreEffects();
        var ball = match.SpawnBall(0, 0);
        yield return Wait.For(match.teamSpawning.Spawn(respawn: true));
        match.scoring.Reset();
        match.kickOffController?.Reset();
        match.preventBallCollection = false;
        yield return Wait.NextFrame;
        if (Settings.simulatedPlaySetRandomPositions) PlaceAtRandom(ball);
        ball.ForceBallPlayable();
        ball.UnhideBall();
        match.touchControls?.ActivateControls();
        match.ShowTargetMarkers(true);
        Game.HideScores(); // hides the kick-off scoreboard, as play goes on without a kick-off
        Game.ShowMiniScores();
        match.ChangeState(GameState.playing);
        Game.RestartMatch();
    }

    private void PlaceAtRandom(Ball ball)
    {
        ball.rb.Position = RandomPosition(BallXRange, BallYRange);
        foreach (var character in match.AllCharacters)
        {
            character.anchorRigidbody.Position = RandomPosition(CharacterXRange, CharacterYRange);
            if (match.World.GameRandom.NextBool(Settings.simulatedPlayChanceOfPlayerRagdolling)) character.RagdollThenStandUp(0);
        }
    }

    private Vector3 RandomPosition(Vector2 along, Vector2 above) =>
        new(match.World.GameRandom.Range(along), match.World.GameRandom.Range(above), 0);
}
