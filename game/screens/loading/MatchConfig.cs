namespace FumbleStar;

/// <summary>
/// Settings of a match that is started without the menu, such as from the command line. Teams and stadium are given by short codes.
/// Settings that aren't given have default values.
/// </summary>
public static class MatchConfig
{
    /// <summary>Names of the scenes that start this match at once: with a user, or with the computer on both sides.</summary>
    public const string Scene = "match", WatchScene = "watch";

    private static string? team1, team2, level;
    private static GameType type = GameType.Offline;
    private static Level.LevelConditions? time;
    private static int? homeLevel, awayLevel;

    /// <summary>Weather of the next match; null for the stadium's usual weather.</summary>
    public static WeatherCondition? Weather { get; private set; }

    /// <summary>Filled seats in percent; null for the stadium's usual attendance.</summary>
    public static int? Crowd { get; private set; }

    /// <summary>Chooses the teams, stadium and type of the next match. Null means the default.</summary>
    /// <param name="teams">Two short codes with a comma between them.</param>
    /// <exception cref="MatchConfigException">A code or type is unknown, or there aren't two teams.</exception>
    public static void Choose(string? teams, string? level, string? type)
    {
        var items = ItemCollection.Instance;
        var codes = teams is null ? new string?[2] : teams.Split(',', StringSplitOptions.TrimEntries);
        if (codes.Length != 2) throw new MatchConfigException($"A match needs two teams, separated by a comma, not \"{teams}\".");
        var (home, away) = (RequireKnown(codes[0], items.OfflineTeams), RequireKnown(codes[1], items.OfflineTeams));
        (team1, team2, MatchConfig.level) = (home, away, RequireKnown(level, items.Levels));
        MatchConfig.type = ParseName<GameType>(type, "type") ?? GameType.Offline;
    }

    /// <summary>Sets time of day, weather and crowd. Null for those of the stadium.</summary>
    /// <param name="crowd">Filled seats in percent.</param>
    public static void ChooseConditions(string? time, string? weather, int? crowd)
    {
        MatchConfig.time = ParseName<Level.LevelConditions>(time, "time of day");
        Weather = ParseName<WeatherCondition>(weather, "weather");
        if (crowd is < 0 or > 100) throw new MatchConfigException($"The crowd must be 0 to 100 percent, not {crowd}.");
        Crowd = crowd;
    }

    /// <summary>
    /// Sets a fixed difficulty level from 0 to 4 for each side's computer players, independent of the score. Null for the default.
    /// </summary>
    public static void ChooseDifficulty(int? home, int? away) => (homeLevel, awayLevel) = (RequireKnown(home), RequireKnown(away));

    private static int? RequireKnown(int? difficulty) =>
        difficulty is null or >= 0 and <= 4 ? difficulty
        : throw new MatchConfigException($"The difficulty level must be 0 to 4, not {difficulty}.");

    /// <summary>
    /// Replaces the difficulty levels from the menu by those of <see cref="ChooseDifficulty"/>, and switches off adaptive difficulty. Does
    /// nothing if ChooseDifficulty has set no level.
    /// </summary>
    internal static void FixDifficulty()
    {
        if (homeLevel is null && awayLevel is null) return;
        if (homeLevel is { } home) GameSettings.Instance.SetInt(FS2Settings.FRIENDLY_DIFFICULTY_LEVEL_KEY, home);
        if (awayLevel is { } away) GameSettings.Instance.SetInt(FS2Settings.ENEMY_DIFFICULTY_LEVEL_KEY, away);
        ItemCollection.Instance.AdaptiveDifficulty = new() { Enabled = false };
    }

    private static T? ParseName<T>(string? name, string what) where T : struct, Enum =>
        name is null ? null
        : Enum.TryParse<T>(name, ignoreCase: true, out var known) && Enum.IsDefined(known) ? known
        : throw new MatchConfigException($"There is no {what} \"{name}\". There are: {string.Join(", ", Enum.GetNames<T>())}.");

    private static string? RequireKnown(string? code, Item[] items) =>
        code is null || items.ByShortCode(code) is not null ? code
        : throw new MatchConfigException(
            $"The catalogue has no \"{code}\". It has: {string.Join(", ", items.Select(item => item.ShortCode))}.");

    public static void Play()
    {
        Save();
        LoadingManager.Instance.LoadMatch();
    }

    public static void Save()
    {
        var items = ItemCollection.Instance;
        var chosenLevel = (items.Levels.ByShortCode(level ?? "") ?? items.Levels[0]).Copy();
        chosenLevel.Conditions = time ?? chosenLevel.Conditions;
        FixDifficulty();
        LoadingManager.Announce("FRIENDLY MATCH", chosenLevel.FirstName, chosenLevel.EmblemName);
        Save(type,
            items.OfflineTeams.ByShortCode(team1 ?? "") ?? items.OfflineTeams[0],
            items.OfflineTeams.ByShortCode(team2 ?? "") ?? items.OfflineTeams[1],
            chosenLevel);
    }

    /// <summary>Stores a match for the match scene to read. The second team wears another kit if both look too much alike.</summary>
    public static void Save(GameType type, Team team1, Team team2, Level level)
    {
        var store = GameSettings.Instance;
        GameType = type;
        store.SetRecord(FS2Settings.GAMEPLAY_LEVEL_KEY, level);
        var (first, second) = (team1.CopyWithItems(), team2.CopyWithItems());
        KitClash.Resolve(second, first, World.Current.GameRandom);
        store.SetRecord(FS2Settings.GAMEPLAY_TEAM1_KEY, first);
        store.SetRecord(FS2Settings.GAMEPLAY_TEAM2_KEY, second);
    }

    /// <summary>Stores a kicking game for the match scene to read.</summary>
    public static void Save(MiniGame game, Template template)
    {
        var store = GameSettings.Instance;
        GameType = GameType.MiniGame;
        store.SetRecord(FS2Settings.MINIGAME_OBJECT, game);
        store.SetRecord(FS2Settings.GAMEPLAY_LEVEL_KEY, ItemCollection.Instance.Levels.ByShortCode(game.LevelShortCode));
        store.SetTemplate(FS2Settings.MINIGAME_PREFAB_KEY, template);
    }

    // --- The stored match, also written by the menu ---

    public static GameType GameType
    {
        get => (GameType)GameSettings.Instance.GetInt(FS2Settings.GAME_TYPE_KEY);
        set => GameSettings.Instance.SetInt(FS2Settings.GAME_TYPE_KEY, (int)value);
    }

    public static Level? Stadium => GameSettings.Instance.GetRecord<Level>(FS2Settings.GAMEPLAY_LEVEL_KEY);

    /// <summary>The kicking game that <see cref="GameSettings"/> holds for the next match; null if there is none.</summary>
    public static MiniGame? KickingGame => GameSettings.Instance.GetRecord<MiniGame>(FS2Settings.MINIGAME_OBJECT);

    /// <summary>Name of the stored stadium's scene; the default stadium if it has none.</summary>
    public static string StadiumScene =>
        Stadium is { SceneName: var name } && World.Current.Scenes.IsRegistered(name) ? name : SceneNames.DefaultStadium;

    public static void Build(Scene scene) => Play();
}

/// <summary>Thrown if the settings of a match are invalid. The message says which values are valid.</summary>
public sealed class MatchConfigException(string message) : Exception(message);
