namespace FumbleStar;

/// <summary>Explanations that each user gets only once, and only with hints switched on.</summary>
public static class OneTimeHints
{
    public const string Championship = "CHAMPIONSHIP_EXPLAINED", Training = "TRAINING_HINT_SEEN";

    public static readonly string[] All = [Championship, Training];

    /// <summary>Marks an explanation as seen. Returns false if it must not be shown, as it was seen before or hints are off.</summary>
    public static bool TryMarkSeen(string hint)
    {
        if (LocalStore.Preferences.GetInt(hint) == 1 || !ToggleSettings.IsOn(ToggleSettings.Hints)) return false;
        LocalStore.Preferences.SetInt(hint, 1);
        return true;
    }
}
