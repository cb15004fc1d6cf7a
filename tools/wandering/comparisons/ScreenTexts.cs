namespace Tools;

/// <summary>
/// Finds the texts of news: in popups, while packs are opened, and after matches. Texts on the menu's pages are left out, unless the page
/// shows results or a draft.
/// </summary>
internal static class ScreenTexts
{
    public static IEnumerable<Label> Find(World world)
    {
        var isResult = MiniMenuController.instance?.TopScreen is { IsShowingResults: true } or DraftMenuController;
        var pages = isResult ? null : MiniMenuController.instance?.Transform;
        return world.FindComponents<Label>().Where(label => label.Text.Length > 1 && (pages is null || !label.Transform.IsWithin(pages)));
    }

    /// <summary>Makes texts comparable, as some are written in capitals or wrapped into two lines.</summary>
    public static string Normalize(string text) => text.ReplaceLineEndings(" ").ToUpperInvariant();
}
