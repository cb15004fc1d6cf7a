namespace FumbleStar;

/// <summary>The sets of keys in content/settings/controls.json, and who plays with which.</summary>
internal static class KeySets
{
    public const string Menu = "Menu", Alone = "Alone", Together = "Together";

    /// <summary>Two at one machine have a part of the keyboard and a controller each.</summary>
    public static void Share(Input input, bool forTwo)
    {
        input.Players[0].SetMap(Alone, !forTwo);
        foreach (var player in input.Players) player.SetMap(Together, forTwo);
    }
}
