namespace FumbleStar;

/// <summary>Names of the key maps in content/settings/controls.json. Selects the maps that each user has.</summary>
internal static class KeyMaps
{
    public const string Menu = "Menu", Alone = "Alone", Together = "Together";

    /// <summary>Sets the key maps for one user, or for two who share the keyboard and have a controller each.</summary>
    public static void SelectMaps(Input input, bool forTwo)
    {
        input.Players[0].SetMap(Alone, !forTwo);
        foreach (var player in input.Players) player.SetMap(Together, forTwo);
    }
}
