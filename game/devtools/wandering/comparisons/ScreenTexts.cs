namespace FumbleStar;

/// <summary>
/// Finds texts that tell the user something: in popups, while packs are opened, after matches. Texts on the menu's pages don't count.
/// </summary>
internal static class ScreenTexts
{
    public static IEnumerable<Label> Find(World world)
    {
        var pages = MiniMenuController.instance is { TopScreen: not { IsShowingResults: true } } menu ? menu.Transform : null; // pages that show news count, too
        return world.FindComponents<Label>().Where(label => label.Text.Length > 1 && (pages is null || !label.Transform.IsWithin(pages)));
    }

    /// <summary>Makes texts comparable: some are written in capitals, or in two lines for lack of room.</summary>
    public static string Normalize(string text) => text.ReplaceLineEndings(" ").ToUpperInvariant();
}
