namespace FumbleStar;

/// <summary>Names of the key maps in content/settings/controls.json, and which player uses which.</summary>
internal static class KeySets
{
    public const string Menu = "Menu", Alone = "Alone", Together = "Together";

    /// <summary>Sets the key maps for one player, or for two who share the keyboard and have a controller each.</summary>
    public static void Share(Input input, bool forTwo)
    {
        input.Players[0].SetMap(Alone, !forTwo);
        foreach (var player in input.Players) player.SetMap(Together, forTwo);
    }
}
