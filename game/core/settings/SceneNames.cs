namespace FumbleStar;

/// <summary>Names of scenes that other scenes load.</summary>
public static class SceneNames
{
    public const string Menu = "Menu", Match = "Gameplay", Results = "MatchEnd";

    /// <summary>Stadium of matches for which none was chosen.</summary>
    public const string DefaultStadium = "bowl";

    // Scenes that are loaded when the connection to the game's server changes.
    public const string LoadMenu = "LoadMenu", Maintenance = "Maintenance";
    public const string MenuOffline = "MenuOffline", LoadMenuOffline = "LoadMenuOffline";
}
