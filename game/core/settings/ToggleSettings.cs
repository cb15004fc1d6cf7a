namespace FumbleStar;

/// <summary>Options that users can turn off. The preferences hold 1 for on, 0 for off.</summary>
public static class ToggleSettings
{
    public const string Hints = "SHOW_HINTS", Flashes = "SHOW_FLASHES", ButtonRumble = "HAPTICS_CONTROLS", TackleRumble = "HAPTICS_ACTIONS";

    public static bool IsOn(string key) => LocalStore.Preferences.GetInt(key, 1) == 1;
    public static void Turn(string key, bool on) => LocalStore.Preferences.SetInt(key, on ? 1 : 0);
}
