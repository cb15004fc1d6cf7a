namespace FumbleStar;

/// <summary>Names of scenes that other scenes lead to.</summary>
public static class SceneNames
{
    public const string Menu = "Menu", Match = "Gameplay", Results = "MatchEnd";

    /// <summary>Stadium of matches without a chosen level.</summary>
    public const string UsualStadium = "bowl";

    // Where the connection to the game's server leads.
    public const string LoadMenu = "LoadMenu", MenuOffline = "MenuOffline", LoadMenuOffline = "LoadMenuOffline", Maintenance = "Maintenance";
}
