namespace FumbleStar;

/// <summary>
/// Key maps in content/settings/controls.json, and the choice between them: for one user, or for two at one machine. MenuTogether adds the
/// keys of the left user to those of Menu, for the menus in a match of two.
/// </summary>
internal static class KeyMaps
{
    public const string Menu = "Menu", MenuTogether = "MenuTogether", Alone = "Alone", Together = "Together";

    /// <summary>Sets the key maps for one user, or for two who share the keyboard and have a controller each.</summary>
    public static void SelectMaps(Input input, bool forTwo)
    {
        input.Players[0].SetMap(Alone, !forTwo);
        foreach (var player in input.Players) player.SetMap(Together, forTwo);
    }

    /// <summary>Turns the keys for menus on or off. They are off while the same keys control a match.</summary>
    public static void UseMenuKeys(Input input, bool on, bool forTwo)
    {
        input.Players[0].SetMap(Menu, on);
        input.Players[0].SetMap(MenuTogether, on && forTwo);
    }
}
