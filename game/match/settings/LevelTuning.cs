namespace FumbleStar;

/// <summary>
/// The tuned settings of matches: one full set in content/settings/level.json, and for each stadium that differs a small file in
/// content/settings/levels with no more than the differences.
/// </summary>
public static class LevelTuning
{
    private static readonly LevelSettings usual = new();

    /// <summary>Those of the running match. Who plays in none has the usual ones.</summary>
    public static LevelSettings Present => LevelController.instance?.levelSetting ?? usual;

    /// <summary>A new record for one match, which may change it.</summary>
    public static LevelSettings For(Level? level)
    {
        var settings = new LevelSettings();
        Read("settings/level", settings);
        if (level is not null && Resources.Exists($"settings/levels/{level.ShortCode}.json")) Read($"settings/levels/{level.ShortCode}", settings);
        return settings;
    }

    private static void Read(string name, LevelSettings settings) => JsonRecords.Read(Resources.Text(name)!, settings, relaxed: true);
}
