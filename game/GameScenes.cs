namespace FumbleStar;

/// <summary>Registers all scenes of the game by name.</summary>
public static class GameScenes
{
    /// <summary>The scene in which the game starts.</summary>
    public const string First = TitleScene.Name;

    /// <summary>Prepares a new world for the game: sets up controls, tables and managers, and registers all scenes.</summary>
    public static void Register(World world)
    {
        RegisterGame(world);
        AddWorkshop(world);
    }

    /// <summary>Like <see cref="Register"/>, but without the development scenes in the folder "workshop".</summary>
    public static void RegisterGame(World world)
    {
        world.Input.SetControls(Controls.Read());
        BuiltInTables.Load();
        DataManager.Template.Spawn();
        // Creates these managers now, so that they receive all events.
        _ = (AnalyticsManager.Instance, Orvane.Monetization.AdManager.Instance, BlockingPanelController.Instance);
        if (ServiceSettings.Current.networkTests.Length > 0) Orvane.Networking.NetworkTestManager.Instance.StartAllTests();
        SavingNotice.Begin();
        _ = Orvane.Settings.ControllerSettings.Instance;
        AddGame(world);
    }

    /// <summary>Registers the game's scenes, without those for development.</summary>
    public static void AddGame(World world)
    {
        world.Scenes.Register(TitleScene.Name, TitleScene.Build);
        world.Scenes.Register(SceneNames.Menu, MenuScene.Build);
        LoadingScenes.Register(world);
        world.Scenes.Register(SceneNames.MenuOffline, OfflineMenuScene.Build);
        world.Scenes.Register(SceneNames.Maintenance, MaintenanceScene.Build);
        world.Scenes.Register(MatchConfig.Scene, MatchConfig.Build);
        world.Scenes.Register(MatchConfig.WatchScene, GameplayScene.BuildSpectated);
        world.Scenes.Register(SceneNames.Match, scene => GameplayScene.Build(scene));
        world.Scenes.Register(SceneNames.Results, MatchEndScene.Build);
        KickingGames.Register(world);
        world.Scenes.Register("lesson", static _ => NewUserTutorialController.Play());
        StadiumScene.Register(world);
    }

    /// <summary>
    /// Registers the workshop's scenes, for development. This takes longer than <see cref="AddGame"/>, because the names of some scenes are
    /// read from files.
    /// </summary>
    public static void AddWorkshop(World world)
    {
        world.Scenes.Register("hello", HelloScene.Build);
        world.Scenes.Register("widgets", WidgetGallery.Build);
        world.Scenes.Register("widgets-moving", MovingGallery.Build);
        world.Scenes.Register("letters", LetterScene.Build);
        world.Scenes.Register("sprites", SpriteScene.Build);
        world.Scenes.Register("training", TrainingScene.Build);
        world.Scenes.Register(DrillScene.Name, DrillScene.Build);
        world.Scenes.Register(ThrowScene.Name, ThrowScene.Build);
        world.Scenes.Register(BallModelScene.Name, BallModelScene.Build);
        CatalogueSheets.Register(world);
        InterfaceGallery.Register(world);
        MotionScene.Register(world);
        FramesScene.Register(world);
        MenuSample.Register(world);
        EveningScene.Register(world);
        MatchDays.Register(world);
        EndingScene.Register(world);
        CardGallery.Register(world);
        PackSample.Register(world);
        StoreSample.Register(world);
        DrawnScene.Register(world);
        EffectScene.Register(world);
        world.Scenes.Register(StadiumShow.Name, StadiumShow.Build);
    }
}
