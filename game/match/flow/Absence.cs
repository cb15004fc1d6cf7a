namespace FumbleStar;

/// <summary>
/// Stops the match while the user has left the game or the server is lost. Some levels simulate the time that the user has missed. After a
/// long absence, team 2 has scored.
/// </summary>
internal sealed class Absence(GameplayController match)
{
    private const float BoardDelay = 0.6f, BoardFade = 0.1f;

    private static readonly Vector2 SomewhereAlong = new(-14, 14), SomewhereAbove = new(1, 2);
    private static readonly Vector2 BallAlong = new(-10, 10), BallAbove = new(1, 5);

    private DateTimeOffset? playerLeft;
    private bool serverLost;
    private Opponent? opponent;

    private LevelSettings Settings => match.levelSetting;
    private CurrentGame Game => CurrentGame.Instance;

    // --- Going and coming ---

    public void Begin(bool lostServer)
    {
        if (!serverLost && playerLeft is null) opponent = CurrentUser.Instance.user?.opponent;
        if (lostServer) serverLost = true;
        else playerLeft ??= match.Clock.Now;
        match.World.Clock.SetScale(TimeReason.Away, 0);
        if (!lostServer && Settings.usePlaySimulationOnAppPause) match.reveal.Cover();
    }

    public void End(bool lostServer)
    {
        var left = lostServer ? null : playerLeft;
        if (lostServer) serverLost = false;
        else playerLeft = null;
        if (!serverLost && playerLeft is null) match.World.Clock.ClearScale(TimeReason.Away);
        if (left is not { } since || !Settings.usePlaySimulationOnAppPause) return; // a lost server is never simulated
        match.pace.GoOn();
        var seconds = (float)(match.Clock.Now - since).TotalSeconds;
        if (seconds > Settings.minSuspendTimeForPlaySimulation) PlayOn(seconds);
        match.StartRoutine(UncoverField());
    }

    /// <summary>Keeps the match's opponent when the server replaces the user's record during an absence.</summary>
    public void KeepOpponent(User user)
    {
        if (opponent is not null) user.opponent = opponent;
    }

    /// <summary>Simulates the time that was spent looking for an opponent, like an absence.</summary>
    public void CatchUpWithMatchmaking()
    {
        if (!Settings.usePlaySimulationOnAppPause || GameSettings.Instance.GetFloat(FS2Settings.MATCHMAKING_TIMEOUT) is not (> 0 and var seconds)) return;
        seconds = MathF.Min(seconds, Game.MatchTime);
        LetTeam2Score(seconds);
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

    private void PlayOn(float seconds)
    {
        if (match.miniGameMode || match.gameState == GameState.gameEnd) return;
        if (!match.finishedSpawningPlayers) return; // nothing to simulate while the teams appear
        match.StopRoutines();
        match.reveal.End();
        match.GoalPanel?.HidePanel();
        seconds = Math.Clamp(seconds, 0, Game.MatchTime);
        LetTeam2Score(seconds);
        var timeIsUp = Game.ElapsedMatchTime + seconds >= Game.MatchTime && !Game.SuddenDeath;
        if (timeIsUp && Game.Team1Score != Game.Team2Score)
        {
            EndMatch();
            return;
        }
        if (timeIsUp) Game.ActivateSuddenDeath();
        Game.ElapsedMatchTime += seconds;
        match.StartRoutine(GoOnAnywhere());
    }

    /// <summary>Ends the match. A user who was away at the end isn't offered a rematch.</summary>
    private void EndMatch()
    {
        Game.ElapsedMatchTime = Game.MatchTime;
        GameSettings.Instance.SetBool(FS2Settings.DONT_SHOW_REMATCH, true);
        Game.EndCurrentMatch((int)(Game.Team2Score > Game.Team1Score ? WinningTeam.Player2 : WinningTeam.Player1));
    }

    private void LetTeam2Score(float seconds)
    {
        var (shortest, longest) = (Settings.simulatedPlayScoreTime.X, Settings.simulatedPlayScoreTime.Y);
        if (longest <= 0) return; // the level has no simulated scores
        while ((seconds -= MathF.Max(match.World.Chance.Range(shortest, longest), 1)) > 0)
        {
            if (match.Player2Characters.Count > 0)
            {
                var scorer = match.World.Chance.Pick(match.Player2Characters);
                match.statistics.Add(MatchEventType.Touchdown, scorer);
                DataManager.Instance.LevelController_OnPlayerScored(Direction.Left, scorer);
            }
            Game.CountTouchdown(Direction.Left);
        }
        Game.TakeScore();
    }

    /// <summary>Resumes the match in the middle of play, at random positions if the level asks for them.</summary>
    private IEnumerator<Wait> GoOnAnywhere()
    {
        match.spawning.ReturnToPool();
        yield return Wait.NextFrame;
        match.scoring.CalmDown();
        var ball = match.SpawnBall(0, 0);
        yield return Wait.For(match.spawning.Spawn(respawn: true));
        match.scoring.BeginAnew();
        match.kickOffController?.Reset();
        match.preventBallCollection = false;
        yield return Wait.NextFrame;
        if (Settings.simulatedPlaySetRandomPositions) Scatter(ball);
        ball.ForceBallPlayable();
        ball.UnhideBall();
        match.touchControls?.ActivateControls();
        match.ShowTargetMarkers(true);
        Game.HideScores(); // the big scores belong to a kick-off
        Game.ShowMiniScores();
        match.ChangeState(GameState.playing);
        Game.RestartMatch();
    }

    private void Scatter(Ball ball)
    {
        ball.rb.Position = Somewhere(BallAlong, BallAbove);
        foreach (var character in match.Everybody)
        {
            character.anchorRigidbody.Position = Somewhere(SomewhereAlong, SomewhereAbove);
            if (match.World.Chance.Passes(Settings.simulatedPlayChanceOfPlayerRagdolling)) character.RagdollThenStandUp(0);
        }
    }

    private Vector3 Somewhere(Vector2 along, Vector2 above) =>
        new(match.World.Chance.Range(along), match.World.Chance.Range(above), 0);
}
