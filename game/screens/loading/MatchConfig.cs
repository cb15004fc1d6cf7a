namespace FumbleStar;

/// <summary>The match that was chosen last. The loading screen and the match read it from <see cref="GameSettings"/>.</summary>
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
}
