namespace FumbleStar;

/// <summary>Builds the scene of every match: the field, a pool of characters, and the controllers.</summary>
public static class GameplayScene
{
    private const int PlacesInTeam = 3;

    /// <summary>
    /// Length of a match if the catalogue has none. MatchTime is in seconds of play, DisplayedMatchTime in seconds on the displayed clock.
    /// </summary>
    private const float MatchTime = 90, DisplayedMatchTime = 12 * 60;

    public static LevelController Build(Scene scene)
    {
        var (match, game, specials, input) = BuildField();
        AddStage(match);
        new SceneObject("Tuning").AddComponent<TuningReloader>();
        new SceneObject("Memory").AddComponent<MemoryCleanup>();
        new SceneObject("Connection").AddComponent<ConnectionMonitor>();
        MatchInterface.Build(match, game, specials, input);
        MatchWeather.Show(match.World.FindComponent<WeatherController>()!, match.hudCanvas!.Transform);
        if (match.World.Mixer.HasOutput) Resources.PrepareSounds("match"); // slow, so tests without sound output skip it
        return match;
    }

    /// <summary>Builds a match without cameras, sound and interface.</summary>
    public static void BuildHeadless(Scene scene) => BuildField();

    private static (LevelController Match, CurrentGame Game, SpecialController Specials, UIPlayerController Hub) BuildField()
    {
        var level = MatchConfig.Stadium;
        var game = new SceneObject(nameof(CurrentGame)).AddComponent<CurrentGame>(game =>
            (game.MatchTime, game.DisplayedMatchTime) = (MatchTime, DisplayedMatchTime));
        var controller = new SceneObject("Level").AddComponent<LevelController>(match =>
        {
            match.levelSetting = LevelTuning.For(level);
            LevelTuning.BeforeMatch?.Invoke(match.levelSetting);
            match.spawnPos =
            [
                CharacterTemplate.Standing(12),
                CharacterTemplate.Standing(13.8f, depth: 0.4f),
                CharacterTemplate.Standing(15.6f, depth: 0.8f),
            ];
            MatchField.Build(match);
            AddTeams(match);
            match.kickOffController = AddKickOff();
        });
        new SceneObject("Weather").AddComponent<WeatherController>(weather =>
            weather.groundCollider = controller.field!.GetComponent<Collider>());
        ThrowArcRendererController.AddTo(new SceneObject("Throw arc"));
        var specials = new SceneObject("Specials").AddComponent<SpecialController>();
        specials.Object.AddComponent<GameplayMessageController>();
        specials.Object.AddComponent<SpecialAIController>();
        return (controller, game, specials, new SceneObject("Input").AddComponent<UIPlayerController>());
    }

    /// <summary>Adds cameras, sounds, commentary and visual effects.</summary>
    private static void AddStage(GameplayController match)
    {
        MatchCameras.Build(match);
        SceneSound.Build();
        new SceneObject("Sounds").AddComponent<SoundController>().Object.AddComponent<MatchMusic>();
        new SceneObject("Commentary").AddComponent<CommentaryController>();
        GameEffectsController.Create();
        QuickThrowRing.AddTo(new SceneObject("Quick throw"));
        new SceneObject("Action markers").AddComponent<ActionMarkerLauncher>(launcher => launcher.soundEffect = "fumbleMarker");
        new SceneObject("Faces").AddComponent<ExpressionController>();
    }

    private static void AddTeams(GameplayController match)
    {
        match.team1Parent = new SceneObject("Team 1").Transform;
        match.team2Parent = new SceneObject("Team 2").Transform;
        match.team1AIController = match.team1Parent.Object.AddComponent<TeamAIController>();
        match.team2AIController = match.team2Parent.Object.AddComponent<TeamAIController>(team => team.team2 = true);
        new SceneObject("Team states").AddComponent<TeamStates>();
        new SceneObject("Opponent's director").AddComponent<ControlledBehaviourController>(director =>
            director.controlledBehaviourTree = TreeAsset.Load("controlled"));

        match.playerPoolContainer = new SceneObject("Player pool").Transform;
        for (var i = 0; i < 2 * PlacesInTeam; i++)
        {
            var place = new SceneObject($"Player{i}", match.playerPoolContainer);
            place.SetActive(false);
            CharacterTemplate.Player.Spawn<PlayerController>(place.Transform).triggerEvents = [MatchField.Touchdown];
        }
    }

    private static KickOffController AddKickOff()
    {
        var meter = new SceneObject("Kick meter");
        meter.SetActive(false);
        return new SceneObject("Kick-off").AddComponent<KickOffController>(kickOff => kickOff.kickMeter =
            meter.AddComponent<KickMeter>(static meter => meter.countdown.method = KickCountdown.CountDownMethod.Double));
    }
}

/// <summary>
/// Collects garbage and defragments the texture memory during the celebration of a score, so that neither interrupts play.
/// </summary>
internal sealed class MemoryCleanup : Component
{
    protected override void OnWake() => Subscribe(GameplayController.OnGameStateChanged, CollectAfterScore);

    private void CollectAfterScore(GameState state)
    {
        if (state != GameState.celebrating) return;
        GC.Collect(generation: 0); // Most garbage from play is young, so generation 0 is enough. A full collection would take too long.
        World.Painter?.DefragmentTextures();
    }
}
