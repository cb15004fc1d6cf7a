namespace FumbleStar;

/// <summary>Registers all scenes of the game by name.</summary>
public static class GameScenes
{
    /// <summary>The scene in which the game starts.</summary>
    public const string First = TitleScene.Name;

    /// <summary>Prepares a new world for the game: sets up controls, tables and managers, and registers all scenes.</summary>
    public static void Register(World world)
    {
        world.Input.SetControls(Controls.Read());
        BuiltInTables.Load();
        DataManager.Template.Spawn();
        // Creates these managers now, so that they receive all events.
        _ = (AnalyticsManager.Instance, Orvane.Monetization.AdManager.Instance, BlockingPanelController.Instance);
        if (ServiceSettings.Current.networkTests.Length > 0) Orvane.Networking.NetworkTestManager.Instance.StartAllTests();
        SavingNotice.Begin();
        _ = Orvane.Settings.ControllerSettings.Instance;
        AddScenes(world);
    }

    /// <summary>Registers the scenes alone, such as to know their names.</summary>
    public static void AddScenes(World world)
    {
        world.Scenes.Register(TitleScene.Name, TitleScene.Build);
        world.Scenes.Register(SceneNames.Menu, MenuScene.Build);
        LoadingScenes.Register(world);
        world.Scenes.Register(SceneNames.MenuOffline, OfflineMenuScene.Build);
        world.Scenes.Register(SceneNames.Maintenance, MaintenanceScene.Build);
        world.Scenes.Register(SceneNames.Match, scene => GameplayScene.Build(scene));
        world.Scenes.Register(SceneNames.Results, MatchEndScene.Build);
        StadiumScene.Register(world);
    }
}
