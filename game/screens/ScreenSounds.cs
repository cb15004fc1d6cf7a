using Orvane.Audio;

namespace FumbleStar;

/// <summary>Sounds that start when a screen opens, by the name of the screen's layout file.</summary>
internal static class ScreenSounds
{
    /// <summary>Played once, when the screen opens.</summary>
    private static readonly Dictionary<string, string> openingSounds = new()
    {
        ["store"] = "shopBell", ["not-enough"] = "insufficientFundsSFX", ["pick-a-box"] = "showPanelSFX",
        ["plays"] = "chalkWords", ["profile"] = "albumPage",
        ["championship-tutorial"] = "coach.Tells", ["rating"] = "coach.Laughs",
        ["season-result"] = "seasonEnd", ["season-result-relegated"] = "seasonEnd", ["season-result-stayed"] = "seasonEnd",
    };

    /// <summary>Background sound of each screen, by the screen's name. It is looped under the music while the screen is open.</summary>
    private static readonly Dictionary<string, string> backgroundSounds = new()
    {
        ["championship"] = "pond", ["arcade"] = "arcadeHall", ["two-players"] = "arcadeHall",
        ["offline-menu"] = "eveningStadium", ["maintenance"] = "wetPaint",
    };

    public static void Begin(SceneObject screen, string drawing)
    {
        if (openingSounds.TryGetValue(drawing, out var opening)) AudioManager.instance?.PlayFromCollection(opening);
        if (backgroundSounds.TryGetValue(drawing, out var background))
            screen.AddComponent<LoopingSound>(sound => sound.Clip = Resources.Sound(background));
    }
}
