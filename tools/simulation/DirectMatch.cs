namespace Tools;

/// <summary>
/// Starts a match, a kicking game or the tutorial without the menu. Teams and stadium are chosen by short codes. Settings that aren't
/// chosen have default values.
/// </summary>
public static class DirectMatch
{
    /// <summary>Name of the scene in which the computer plays for both teams.</summary>
    public const string WatchScene = "watch";

    private static string? team1, team2, level;
    private static GameType type = GameType.Offline;
    private static Level.LevelConditions? time;
    private static WeatherCondition? weather;
    private static int? crowd;
    private static (int? Home, int? Away) difficulty;

    /// <summary>Registers the scenes that start a match, each kicking game and the tutorial.</summary>
    public static void Register(World world)
    {
        world.Scenes.Register("match", static _ => Play());
        world.Scenes.Register(WatchScene, BuildWatched);
        world.Scenes.Register("lesson", static _ => PlayTutorial());
        foreach (var game in KickingGames.Names) world.Scenes.Register(game, _ => PlayKickingGame(game));
    }

    // --- Choosing ---

    /// <summary>Chooses the teams, stadium and type of the next match. Null means the default.</summary>
    /// <param name="teams">Two short codes with a comma between them.</param>
    /// <exception cref="UsageException">A code or type is unknown, or there aren't two teams.</exception>
    public static void Choose(string? teams, string? level, string? type)
    {
        var items = ItemCollection.Instance;
        var codes = teams is null ? new string?[2] : teams.Split(',', StringSplitOptions.TrimEntries);
        if (codes.Length != 2) throw new UsageException($"A match needs two teams, separated by a comma, not \"{teams}\".");
        var (home, away) = (RequireKnown(codes[0], items.OfflineTeams), RequireKnown(codes[1], items.OfflineTeams));
        (team1, team2, DirectMatch.level) = (home, away, RequireKnown(level, items.Levels));
        DirectMatch.type = ParseName<GameType>(type, "type") ?? GameType.Offline;
    }

    /// <summary>Chooses time of day, weather and crowd. Null for those of the stadium.</summary>
    /// <param name="crowd">Percentage of the stadium's seats that are taken.</param>
    public static void ChooseConditions(string? time, string? weather, int? crowd)
    {
        DirectMatch.time = ParseName<Level.LevelConditions>(time, "time of day");
        DirectMatch.weather = ParseName<WeatherCondition>(weather, "weather");
        if (crowd is < 0 or > 100) throw new UsageException($"The crowd must be 0 to 100 percent, not {crowd}.");
        DirectMatch.crowd = crowd;
        LevelTuning.BeforeMatch = ApplyChoices;
    }

    /// <summary>Chooses a fixed difficulty level from 0 to 4 for each team's computer players. Null for the default.</summary>
    public static void ChooseDifficulty(int? home, int? away)
    {
        difficulty = (RequireKnown(home), RequireKnown(away));
        LevelTuning.BeforeMatch = ApplyChoices;
    }

    /// <summary>
    /// Replaces the usual weather, crowd and difficulty by the chosen ones. This also applies to matches that the menu has started.
    /// </summary>
    internal static void ApplyChoices(LevelSettings settings)
    {
        settings.crowdFillPercentage = crowd ?? settings.crowdFillPercentage;
        if (weather is { } wanted && MatchConfig.Stadium is { } stadium)
        {
            settings.enableWeatherEffects = true;
            settings.levelWeatherSettings =
                [new LevelSettings.LevelWeatherSetting { levelShortCode = stadium.ShortCode, levelWeatherCondition = wanted }];
        }
        if (difficulty is (null, null)) return;
        if (difficulty.Home is { } home) GameSettings.Instance.SetInt(FS2Settings.FRIENDLY_DIFFICULTY_LEVEL_KEY, home);
        if (difficulty.Away is { } away) GameSettings.Instance.SetInt(FS2Settings.ENEMY_DIFFICULTY_LEVEL_KEY, away);
        ItemCollection.Instance.AdaptiveDifficulty = new() { Enabled = false }; // keeps the levels when the score changes
    }

    private static int? RequireKnown(int? difficulty) =>
        difficulty is null or >= 0 and <= 4 ? difficulty
        : throw new UsageException($"The difficulty level must be 0 to 4, not {difficulty}.");

    private static T? ParseName<T>(string? name, string what) where T : struct, Enum =>
        name is null ? null
        : Enum.TryParse<T>(name, ignoreCase: true, out var known) && Enum.IsDefined(known) ? known
        : throw new UsageException($"There is no {what} \"{name}\". There are: {string.Join(", ", Enum.GetNames<T>())}.");

    private static string? RequireKnown(string? code, Item[] items) =>
        code is null || items.ByShortCode(code) is not null ? code
        : throw new UsageException($"The catalogue has no \"{code}\". It has: {string.Join(", ", items.Select(item => item.ShortCode))}.");

    // --- Starting ---

    public static void Play()
    {
        Save();
        Load();
    }

    /// <param name="game">Short code of the game.</param>
    public static void PlayKickingGame(string game)
    {
        Save();
        Save(ItemCollection.Instance.MiniGames.ByShortCode(game)!, KickingGames.TemplateOf(game));
        Load();
    }

    public static void PlayTutorial()
    {
        Save();
        Save(NewUserTutorialController.Game, NewUserTutorialController.Template);
        GameSettings.Instance.SetRecord(FS2Settings.GAMEPLAY_LEVEL_KEY, NewUserTutorialController.Stadium);
        Load();
    }

    /// <summary>Starts the match that is saved in <see cref="GameSettings"/>, without the scene in which the teams meet.</summary>
    public static void Load()
    {
        var loader = LoadingManager.Instance;
        if (loader.loading) return;
        loader.loading = true;
        loader.StartRoutine(Wait.For(World.Current.Scenes.Load(SceneNames.Match)).Then(LoadStadium));
    }

    private static void LoadStadium()
    {
        var loader = LoadingManager.Instance;
        loader.loading = true;
        var loaded = Wait.For(World.Current.Scenes.Load(MatchConfig.StadiumScene, additive: true));
        loader.StartRoutine(loaded.Then(() => loader.loading = false));
    }

    private static void BuildWatched(Scene scene)
    {
        Save();
        GameplayScene.Build(scene).spectateMode = true;
        LoadStadium();
    }

    /// <summary>Saves the chosen match in the game's settings, from which the scene of the match reads it.</summary>
    public static void Save()
    {
        var items = ItemCollection.Instance;
        var stadium = (items.Levels.ByShortCode(level ?? "") ?? items.Levels[0]).Copy();
        stadium.Conditions = time ?? stadium.Conditions;
        LoadingManager.Announce("FRIENDLY MATCH", stadium.FirstName, stadium.EmblemName);
        Save(type,
            items.OfflineTeams.ByShortCode(team1 ?? "") ?? items.OfflineTeams[0],
            items.OfflineTeams.ByShortCode(team2 ?? "") ?? items.OfflineTeams[1],
            stadium);
    }

    /// <summary>Saves a match. The second team wears another kit if both look too much alike.</summary>
    public static void Save(GameType type, Team team1, Team team2, Level level)
    {
        var store = GameSettings.Instance;
        MatchConfig.GameType = type;
        store.SetRecord(FS2Settings.GAMEPLAY_LEVEL_KEY, level);
        var (first, second) = (team1.CopyWithItems(), team2.CopyWithItems());
        KitClash.Resolve(second, first, World.Current.GameRandom);
        store.SetRecord(FS2Settings.GAMEPLAY_TEAM1_KEY, first);
        store.SetRecord(FS2Settings.GAMEPLAY_TEAM2_KEY, second);
    }

    private static void Save(MiniGame game, Template template)
    {
        var store = GameSettings.Instance;
        MatchConfig.GameType = GameType.MiniGame;
        store.SetRecord(FS2Settings.MINIGAME_OBJECT, game);
        store.SetRecord(FS2Settings.GAMEPLAY_LEVEL_KEY, ItemCollection.Instance.Levels.ByShortCode(game.LevelShortCode));
        store.SetTemplate(FS2Settings.MINIGAME_PREFAB_KEY, template);
    }
}
