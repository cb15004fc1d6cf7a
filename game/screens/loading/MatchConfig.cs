namespace FumbleStar;

/// <summary>
/// The match that was chosen last, in the menu or by developers' tools. The loading screen and the match read it from
/// <see cref="GameSettings"/>.
/// </summary>
public static class MatchConfig
{
    public static GameType GameType
    {
        get => (GameType)GameSettings.Instance.GetInt(FS2Settings.GAME_TYPE_KEY);
        set => GameSettings.Instance.SetInt(FS2Settings.GAME_TYPE_KEY, (int)value);
    }

    public static Level? Stadium => GameSettings.Instance.GetRecord<Level>(FS2Settings.GAMEPLAY_LEVEL_KEY);

    /// <summary>The chosen kicking game; null if there is none.</summary>
    public static MiniGame? KickingGame => GameSettings.Instance.GetRecord<MiniGame>(FS2Settings.MINIGAME_OBJECT);

    /// <summary>Name of the stadium's scene; the default stadium if it has none.</summary>
    public static string StadiumScene =>
        Stadium is { SceneName: var name } && World.Current.Scenes.IsRegistered(name) ? name : SceneNames.DefaultStadium;

    // --- Only for developers' tools: values that replace the usual ones in all matches; null for the usual ones ---

    public static WeatherCondition? Weather { get; set; }

    /// <summary>Percentage of the stadium's seats that are taken.</summary>
    public static int? Crowd { get; set; }

    /// <summary>Difficulty levels of each team's computer players, from 0 to 4. They don't adapt to the score.</summary>
    public static (int? Home, int? Away) Difficulty { get; set; }

    /// <summary>Replaces the difficulty levels from the menu by <see cref="Difficulty"/>, if it is set.</summary>
    public static void ApplyDifficulty()
    {
        if (Difficulty is (null, null)) return;
        if (Difficulty.Home is { } home) GameSettings.Instance.SetInt(FS2Settings.FRIENDLY_DIFFICULTY_LEVEL_KEY, home);
        if (Difficulty.Away is { } away) GameSettings.Instance.SetInt(FS2Settings.ENEMY_DIFFICULTY_LEVEL_KEY, away);
        ItemCollection.Instance.AdaptiveDifficulty = new() { Enabled = false };
    }
}
