namespace FumbleStar;

/// <summary>Explanations that each user gets only once, and only with hints switched on.</summary>
public static class OneTimeHints
{
    public const string Championship = "CHAMPIONSHIP_EXPLAINED", Training = "TRAINING_HINT_SEEN";

    public static readonly string[] All = [Championship, Training];

    /// <summary>Returns true if the explanation should be shown now, and marks it as seen.</summary>
    public static bool IsDue(string hint)
    {
        if (LocalStore.Preferences.GetInt(hint) == 1 || !ToggleSettings.IsOn(ToggleSettings.Hints)) return false;
        LocalStore.Preferences.SetInt(hint, 1);
        return true;
    }
}
