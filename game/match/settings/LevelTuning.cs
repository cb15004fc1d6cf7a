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

    /// <summary>Returns a new copy of the settings, which the match may change.</summary>
    public static LevelSettings For(Level? level)
    {
        var settings = new LevelSettings();
        Resources.ReadSettings("settings/level", settings);
        if (level is not null && Resources.Exists($"settings/levels/{level.ShortCode}.json"))
            Resources.ReadSettings($"settings/levels/{level.ShortCode}", settings);
        return settings;
    }

    /// <summary>Applies the crowd and weather that developers' tools have chosen, if any.</summary>
    public static void ApplyMatchConfig(this LevelSettings settings, Level? level)
    {
        settings.crowdFillPercentage = MatchConfig.Crowd ?? settings.crowdFillPercentage;
        if (MatchConfig.Weather is not { } wanted || level is null) return;
        settings.enableWeatherEffects = true;
        settings.levelWeatherSettings =
            [new LevelSettings.LevelWeatherSetting { levelShortCode = level.ShortCode, levelWeatherCondition = wanted }];
    }
}
