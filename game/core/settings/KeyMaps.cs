namespace FumbleStar;

/// <summary>Key maps in content/settings/controls.json, and the choice between them: for one user, or for two at one machine.</summary>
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
