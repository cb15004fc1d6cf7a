namespace FumbleStar;

/// <remarks>Operations and queries for the rest of the game.</remarks>
public partial class GameplayController
{
    // --- The course of the match ---

    /// <summary>Starts play after the first kick-off, and informs the server.</summary>
    public void GameStarted()
    {
        if (gameState != GameState.gameEnd) DataManager.Instance.LevelController_OnGameStart();
        GameRestarted();
    }

    /// <summary>Starts play after a kick-off. Does nothing if the match has ended during the kick.</summary>
    public void GameRestarted()
    {
        if (gameState == GameState.gameEnd) return;
        ChangeState(GameState.playing);
        CurrentGame.Instance.RestartMatch(); // starts the clock again if a score has stopped it
    }

    /// <summary>
    /// Shows the home button, which leaves the match, or hides it if showHomeButton is false. Called after a kick. Does nothing while the
    /// pause panel or the concede button is shown.
    /// </summary>
    public void KickOff()
    {
        if (PausePanel is { pausePanel.CurrentState: true } || concedeButton is { ActiveSelf: true }) return;
        HomeButtonController.instance?.SetActive(levelSetting.showHomeButton);
    }

    /// <summary>Starts the opening of the match. Called by kicking games and the tutorial when their field is ready.</summary>
    public void FinishedLoading(bool runKickoff) => opening.Begin(runKickoff);

    /// <param name="direction">Direction of the kick.</param>
    public void PlayerFieldGoal(Direction direction, PlayerController player) => scoring.FieldGoal(direction, player);

    /// <summary>Character that has scored since the last kick-off; null if there was no score.</summary>
    public PlayerController? playerScored => scoring.Scorer;

    public void ResetPlayerScored() => scoring.Scorer = null;

    /// <summary>Ends the celebration early and prepares the next kick-off.</summary>
    public void PrepareForRestart() => scoring.PrepareForRestart();

    /// <summary>Shows the results of an offline match, for which the server sends none.</summary>
    public void OnOfflineMatchEnd() => ending.ShowResults(null, null);

    /// <summary>Restarts the match with the same teams. Resets the score and the statistics.</summary>
    public void ResetGame()
    {
        StopRoutines();
        (gameState, matchTimer) = (GameState.ready, 0);
        statistics.Reset();
        ClearField();
        timeScale.ResumeAtOnce();
        timeScale.End();
        ending.Reset();
        CurrentGame.Instance.Reset();
        ResetView();
        setup.Prepare();
        setup.Begin();
        OnGameRestarted.Invoke();
    }

    private void ClearField()
    {
        kickOffController?.Reset();
        AttachHelmets();
        DestroyBall();
        teamSpawning.ReturnToPool();
        scoring.Scorer = null;
        preventBallCollection = false;
    }

    private void ResetView()
    {
        GoalPanel?.HidePanel();
        touchControls?.DeactivateControls();
        cameraFollow?.Reset();
        followPoint?.Reset();
        zoom.ShowField();
        opening.Reset();
        opening.Cover();
        if (hudCanvas is not null) hudCanvas.Enabled = true;
        CrowdController.instance?.React(CrowdReaction.None);
        CrowdController.instance?.ResetCrowdFill();
        CommentaryController.instance?.Reset();
    }

    /// <summary>
    /// Runs a change, such as lining up the teams, while a screen wipe covers the field. The wipe has the team's colour, or a neutral one
    /// if team is null.
    /// </summary>
    internal IEnumerable<Wait> ChangeBehindWipe(Team? team, Direction direction, IEnumerable<Wait> change)
    {
        try
        {
            if (teamWipe is { } wipe) yield return Wait.RealSeconds(wipe.Cover(team, direction));
            foreach (var wait in change) yield return wait;
        }
        finally
        {
            teamWipe?.Uncover();
        }
    }

    /// <summary>Reloads the match scene and all scenes on top of it.</summary>
    public void ReloadGame()
    {
        var others = World.Scenes.Loaded.Where(scene => scene.Name != Object.Scene.Name).Select(scene => scene.Name).ToList();
        World.Scenes.Load(Object.Scene.Name);
        foreach (var scene in others) World.Scenes.Load(scene, additive: true);
    }

    // --- Time ---

    public bool gamePaused => timeScale.Paused;

    /// <summary>
    /// True while time slows down into a pause, or speeds up after a pause. Requests to pause or resume are ignored during this change.
    /// </summary>
    public bool transitionPause => timeScale.Changing;

    public void PauseGame() => timeScale.Pause();
    public void ResumeGame() => timeScale.Resume();

    public void TogglePause()
    {
        if (gamePaused) ResumeGame();
        else PauseGame();
    }

    public void StartSlowMo() => World.Clock.SetScale(TimeReason.SlowMotion, levelSetting.slowmoTimescale);
    public void StopSlowMo() => World.Clock.ClearScale(TimeReason.SlowMotion);

    /// <summary>Shakes the camera and freezes time for a moment.</summary>
    public void Shake(float amplitude) => timeScale.Shake(amplitude);

    /// <summary>Stops time while the user has left the game, or while the connection to the server is lost.</summary>
    public void SuspendApp(bool lostServer = false) => interruption.Begin(lostServer);

    public void ResumeSuspendedApp(bool lostServer = false) => interruption.End(lostServer);

    // --- The ball ---

    /// <summary>Spawns a hidden ball. A coordinate of 0 means the default start position.</summary>
    public Ball SpawnBall(float xPos, float yPos) => ballSpawning.Spawn(xPos, yPos);

    public void DestroyBall() => ballSpawning.Destroy();

    // --- Characters ---

    /// <summary>Pays a collected coin to the user if the character is in team 1.</summary>
    public void CoinCollected(PlayerController character)
    {
        if (character.isPlayer1) DataManager.Instance.Gameplay_OnCoinPickup(type: 1, quantity: 1);
    }

    public Routine SpawnCharacters(bool respawn) => teamSpawning.Spawn(respawn);

    /// <summary>Adds another character to a team, until the next kick-off.</summary>
    public PlayerController AddCharacter(bool team2, float x) => teamSpawning.Add(team2, x);

    /// <summary>
    /// Cancels the throws that users are charging. Called when the window has lost the focus or a controller was disconnected, because this
    /// releases all keys, which would throw the ball.
    /// </summary>
    internal void CancelUserThrows()
    {
        foreach (var character in AllCharacters) character.inputController.CancelThrow();
    }

    /// <summary>Gives the first user control of another character.</summary>
    public void SwitchControllingPlayer(PlayerController player) => switching1.Switch(player);

    public void SwitchControllingPlayer2(PlayerController player) => switching2.Switch(player);

    /// <param name="x">x at which a throw will land.</param>
    /// <param name="delay">True to switch after delayWhenSwitchingToThrowReceiver seconds, false to switch at once.</param>
    public void SwitchControlToCatchReceiver(float x, bool team2, bool delay) =>
        (team2 ? switching2 : switching1).SwitchToReceiver(x, delay);

    /// <inheritdoc cref="ControlSwitching.FindClosest"/>
    public PlayerController? FindClosestPlayer(float xPosition, bool team2) => (team2 ? switching2 : switching1).FindClosest(xPosition);

    /// <summary>
    /// Returns the distance from x to the character that <see cref="FindClosestPlayer"/> finds; the length of the field if there is none.
    /// </summary>
    public float FindClosestPlayerDistance(float xPosition, bool team2) =>
        FindClosestPlayer(xPosition, team2) is { } closest ? MathF.Abs(xPosition - closest.X) : fieldLength;

    internal void GiveUserControl(PlayerController? player, bool team2)
    {
        if (team2) controllingPlayer2 = player;
        else controllingPlayer1 = player;
        if (player is not null) player.isUserControlling = true;
        if ((team2 ? team2Marker : team1Marker) is { } marker) marker.target = player?.anchorRigidbody.Object;
    }

    public void SetCharacterRagdollInterpolation(Interpolation mode)
    {
        foreach (var character in playerPool) character.ragdollHelper.SetInterpolation(mode);
    }

    internal void AttachHelmets()
    {
        foreach (var helmet in detachedHelmets) helmet.Attach();
        detachedHelmets.Clear();
    }

    /// <summary>Picks a celebration clip at random, by the weights in the level settings.</summary>
    public string? GetWeightedRandomCelebration()
    {
        var clips = new WeightedRandomCollection<string>(World.GameRandom);
        foreach (var clip in levelSetting.weightedCelebrationClips) clips.AddItem(clip.animationClip, clip.weighting);
        return clips.GetRandomItem();
    }

    // --- Difficulty ---

    /// <summary>Returns the settings of a difficulty level, or of the nearest level that exists. Null if there are no settings.</summary>
    public BehaviourSettings? BehaviourSettingsAt(int level) =>
        behaviourSettings.Length > 0 ? behaviourSettings[Math.Clamp(level, 0, behaviourSettings.Length - 1)] : null;

    /// <summary>Raises or lowers a difficulty level according to the score.</summary>
    public int AdjustAdaptiveDifficultyLevel(int level) => difficulty.AdjustToScore(level);

    // --- Statistics ---

    public List<MatchEvent> MatchEvents => statistics.Events;
    public Dictionary<Player, float> Team1PassYards => statistics.Team1PassYards;
    public Dictionary<Player, float> Team2PassYards => statistics.Team2PassYards;
    public Dictionary<Player, float> Team1RushYards => statistics.Team1RushYards;
    public Dictionary<Player, float> Team2RushYards => statistics.Team2RushYards;

    public void AddMatchEvent(MatchEventType type, PlayerController character) => statistics.Add(type, character);
    public int GetMatchStatistic(Player player, bool team2, MatchStatistic statistic) => statistics.Get(player, team2, statistic);
    public TeamMatchStats GetTeamMatchStats() => statistics.GetTeamStats();

    // --- Camera and field ---

    public void StartZoom() => zoom.Start();
    public void StopZoom() => zoom.Stop();

    /// <summary>Zooms in or out, depending on the position of the ball.</summary>
    public void UpdateBallCameraState() => zoom.FollowBall();

    /// <summary>Paints a picture in the middle of the field.</summary>
    public void SetFieldTexture(Sprite? sprite)
    {
        if (field is not null && sprite is not null) GroundPicture.PaintMiddle(field, sprite);
    }

    /// <summary>Changes the material of both goals.</summary>
    public void SetGoalMaterials(Material? material)
    {
        if (material is null) return;
        foreach (var half in (ReadOnlySpan<string>)[StadiumBuilder.GoalBack, StadiumBuilder.GoalFront])
            foreach (var part in World.Find(half)?.GetComponentsInChildren<SpriteRenderer>() ?? []) part.Material = material;
    }

    public void ShowLoadingBoard() => opening.Cover();

    internal void ShowTargetMarkers(bool shown)
    {
        foreach (var marker in (ReadOnlySpan<TargetMarker?>)[ballMarker, team1Marker, team2Marker]) marker?.Object.SetActive(shown);
    }
}
