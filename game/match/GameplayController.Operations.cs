namespace FumbleStar;

/// <remarks>All that others can ask the match for, and what they can look up.</remarks>
public partial class GameplayController
{
    // --- The course of the match ---

    /// <summary>The first kick-off is done.</summary>
    public void GameStarted()
    {
        if (gameState != GameState.gameEnd) DataManager.Instance.LevelController_OnGameStart();
        GameRestarted();
    }

    /// <summary>Another kick-off is done. A match that has ended meanwhile stays so.</summary>
    public void GameRestarted()
    {
        if (gameState == GameState.gameEnd) return;
        ChangeState(GameState.playing);
        CurrentGame.Instance.RestartMatch(); // a score stops the clock, also one that has come before the kick-off
    }

    /// <summary>The ball has been kicked.</summary>
    public void KickOff()
    {
        if (PausePanel is { pausePanel.CurrentState: true } || concedeButton is { ActiveSelf: true }) return;
        HomeButtonController.instance?.SetActive(levelSetting.showHomeButton);
    }

    /// <summary>Mini-games call it when they are ready to be seen.</summary>
    public void FinishedLoading(bool runKickoff) => reveal.Begin(runKickoff);

    /// <param name="direction">Where the ball flew.</param>
    public void PlayerFieldGoal(Direction direction, PlayerController player) => scoring.FieldGoal(direction, player);

    /// <summary>Who has scored since the last kick-off.</summary>
    public PlayerController? playerScored => scoring.Scorer;

    public void ResetPlayerScored() => scoring.Scorer = null;

    /// <summary>Ends the celebration before its time.</summary>
    public void PrepareForRestart() => scoring.PrepareForRestart();

    /// <summary>The match is over, and no server will say what it has brought.</summary>
    public void OnOfflineMatchEnd() => ending.ShowResults(null, null);

    /// <summary>The same match from its beginning, without anything of the present one.</summary>
    public void ResetGame()
    {
        StopRoutines();
        (gameState, matchTimer) = (GameState.ready, 0);
        statistics.Reset();
        ClearField();
        pace.GoOn();
        pace.End();
        ending.Reset();
        CurrentGame.Instance.Reset();
        ShowFromTheBeginning();
        setup.Prepare();
        setup.Begin();
        OnGameRestarted.Invoke();
    }

    private void ClearField()
    {
        kickOffController?.Reset();
        AttachHelmets();
        DestroyBall();
        spawning.ReturnToPool();
        scoring.Scorer = null;
        preventBallCollection = false;
    }

    private void ShowFromTheBeginning()
    {
        GoalPanel?.HidePanel();
        touchControls?.DeactivateControls();
        cameraFollow?.Reset();
        followPoint?.Reset();
        zoom.ShowField();
        reveal.Reset();
        reveal.Cover();
        if (hudCanvas is not null) hudCanvas.Enabled = true;
        CrowdController.instance?.React(CrowdReaction.None);
        CrowdController.instance?.ResetCrowdFill();
        CommentaryController.instance?.Reset();
    }

    /// <summary>Lets something happen that nobody sees: meanwhile a team's colours, or nobody's, cover the picture, if there is any.</summary>
    internal IEnumerable<Wait> ChangeUnseen(Team? team, Direction direction, IEnumerable<Wait> change)
    {
        try
        {
            if (teamWipe is { } wipe) yield return Wait.RealSeconds(wipe.Cover(team, direction));
            foreach (var wait in change) yield return wait;
        }
        finally
        {
            teamWipe?.Leave();
        }
    }

    /// <summary>Loads the match anew, with all scenes that lie over it.</summary>
    public void ReloadGame()
    {
        var others = World.Scenes.Loaded.Where(scene => scene.Name != Object.Scene.Name).Select(scene => scene.Name).ToList();
        World.Scenes.Load(Object.Scene.Name);
        foreach (var scene in others) World.Scenes.Load(scene, additive: true);
    }

    // --- Time ---

    public bool gamePaused => pace.Paused;

    /// <summary>On the way into a pause or out of it, when nobody can ask for another.</summary>
    public bool transitionPause => pace.Changing;

    public void PauseGame() => pace.Pause();
    public void ResumeGame() => pace.Resume();

    public void TogglePause()
    {
        if (gamePaused) ResumeGame();
        else PauseGame();
    }

    public void StartSlowMo() => World.Clock.SetScale(TimeReason.SlowMotion, levelSetting.slowmoTimescale);
    public void StopSlowMo() => World.Clock.ClearScale(TimeReason.SlowMotion);

    /// <summary>The picture trembles, and time stands still for a moment.</summary>
    public void Shake(float amplitude) => pace.Shake(amplitude);

    /// <summary>The player has gone, or the server has. Time stands still until both are back.</summary>
    public void SuspendApp(bool lostServer = false) => absence.Begin(lostServer);

    public void ResumeSuspendedApp(bool lostServer = false) => absence.End(lostServer);

    // --- The ball ---

    /// <summary>Puts a new ball onto the field, hidden at first; 0 stands for where balls start.</summary>
    public Ball SpawnBall(float xPos, float yPos) => ballKeeping.Spawn(xPos, yPos);

    public void DestroyBall() => ballKeeping.Destroy();

    // --- Characters ---

    /// <summary>Somebody has picked up a coin; those of team 1 are the user's.</summary>
    public void CoinCollected(PlayerController character)
    {
        if (character.isPlayer1) DataManager.Instance.Gameplay_OnCoinPickup(type: 1, quantity: 1);
    }

    public Routine SpawnCharacters(bool respawn) => spawning.Spawn(respawn);

    /// <summary>One more for a team, until the next kick-off.</summary>
    public PlayerController AddCharacter(bool team2, float x) => spawning.Add(team2, x);

    /// <summary>Lets the user steer somebody else.</summary>
    public void SwitchControllingPlayer(PlayerController player) => switching1.Switch(player);

    public void SwitchControllingPlayer2(PlayerController player) => switching2.Switch(player);

    /// <param name="x">Where a throw will come down.</param>
    /// <param name="delay">A moment later, as the level says.</param>
    public void SwitchControlToCatchReceiver(float x, bool team2, bool delay) => (team2 ? switching2 : switching1).SwitchToReceiver(x, delay);

    public PlayerController? FindClosestPlayer(float xPosition, bool team2) => (team2 ? switching2 : switching1).FindClosest(xPosition);

    /// <summary>How far that one is; the field's length when there is none.</summary>
    public float FindClosestPlayerDistance(float xPosition, bool team2) =>
        FindClosestPlayer(xPosition, team2) is { } closest ? MathF.Abs(xPosition - closest.X) : fieldLength;

    internal void LetUserSteer(PlayerController? player, bool team2)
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

    /// <summary>A dance after a score, drawn by the level's weights.</summary>
    public string? GetWeightedRandomCelebration()
    {
        var clips = new WeightedRandomCollection<string>(World.Chance);
        foreach (var clip in levelSetting.weightedCelebrationClips) clips.AddItem(clip.animationClip, clip.weighting);
        return clips.GetRandomItem();
    }

    // --- Difficulty ---

    /// <summary>The settings of a level; of the highest one for all above it, and null where there are none.</summary>
    public BehaviourSettings? BehaviourSettingsAt(int level) =>
        behaviourSettings.Length > 0 ? behaviourSettings[Math.Clamp(level, 0, behaviourSettings.Length - 1)] : null;

    /// <summary>What the score makes of a difficulty level.</summary>
    public int AdjustAdaptiveDifficultyLevel(int level) => difficulty.Adjusted(level);

    // --- Statistics ---

    public List<MatchEvent> MatchEvents => statistics.Events;
    public Dictionary<Player, float> Team1PassYards => statistics.Team1PassYards;
    public Dictionary<Player, float> Team2PassYards => statistics.Team2PassYards;
    public Dictionary<Player, float> Team1RushYards => statistics.Team1RushYards;
    public Dictionary<Player, float> Team2RushYards => statistics.Team2RushYards;

    public void AddMatchEvent(MatchEventType type, PlayerController character) => statistics.Add(type, character);
    public int GetMatchStatistic(Player player, bool team2, MatchStatistic statistic) => statistics.Of(player, team2, statistic);
    public TeamMatchStats GetTeamMatchStats() => statistics.OfTeams();

    // --- What is seen ---

    public void StartZoom() => zoom.Start();
    public void StopZoom() => zoom.Stop();

    /// <summary>Comes closer or goes back as the place of the ball asks for.</summary>
    public void UpdateBallCameraState() => zoom.FollowBall();

    /// <summary>Paints a picture in the middle of the field.</summary>
    public void SetFieldTexture(Sprite? sprite)
    {
        if (field is not null && sprite is not null) GroundPicture.PaintMiddle(field, sprite);
    }

    /// <summary>Makes both goals of something else.</summary>
    public void SetGoalMaterials(Material? material)
    {
        if (material is null) return;
        foreach (var half in (ReadOnlySpan<string>)[StageSetup.GoalBack, StageSetup.GoalFront])
            foreach (var part in World.Find(half)?.GetComponentsInChildren<SpriteRenderer>() ?? []) part.Material = material;
    }

    public void ShowLoadingBoard() => reveal.Cover();

    internal void ShowTargetMarkers(bool shown)
    {
        foreach (var marker in (ReadOnlySpan<TargetMarker?>)[ballMarker, team1Marker, team2Marker]) marker?.Object.SetActive(shown);
    }
}
