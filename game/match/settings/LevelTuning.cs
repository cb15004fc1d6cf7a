namespace FumbleStar;

/// <summary>
/// Loads the settings of a match. Those for all stadiums are in content/settings/level.json. A file in content/settings/levels replaces
/// some of them for one stadium.
/// </summary>
public static class LevelTuning
{
    private static readonly LevelSettings defaults = new();

    /// <summary>Settings of the running match, or the defaults if there is none.</summary>
    public static LevelSettings Current => LevelController.instance?.levelSetting ?? defaults;

    /// <summary>Called with the settings of each match before it begins, so that developers' tools can change them.</summary>
    public static Action<LevelSettings>? BeforeMatch { get; set; }

    /// <summary>Returns a new copy of the settings, which the match may change.</summary>
    public static LevelSettings For(Level? level)
    {
        var settings = new LevelSettings();
        Resources.ReadSettings("settings/level", settings);
        if (level is not null && Resources.Exists($"settings/levels/{level.ShortCode}.json"))
            Resources.ReadSettings($"settings/levels/{level.ShortCode}", settings);
        return settings;
    }
}
