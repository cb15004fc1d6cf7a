namespace Tools;

/// <summary>
/// Finds the texts of news: in popups, while packs are opened, and after matches. Texts on the menu's pages are left out, unless the page
/// shows results or a draft.
/// </summary>
internal static class ScreenTexts
{
    public static IEnumerable<Label> Find(World world)
    {
        var screen = MiniMenuController.instance?.TopScreen;
        // A trophy's celebration goes on when the screen no longer waits for the user to see it.
        var isResult = screen is { IsShowingResults: true } or DraftMenuController
            || screen?.GetComponentInChildren<TrophyCelebration>() is not null;
        var pages = isResult ? null : MiniMenuController.instance?.Transform;
        return world.FindComponents<Label>().Where(label => label.Text.Length > 1 && (pages is null || !label.Transform.IsWithin(pages)));
    }

    /// <summary>Makes texts comparable, as some are written in capitals or wrapped into two lines.</summary>
    public static string Normalize(string text) => text.ReplaceLineEndings(" ").ToUpperInvariant();
}
