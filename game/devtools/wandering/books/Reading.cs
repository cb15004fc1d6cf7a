namespace FumbleStar;

/// <summary>What somebody reads where something is told to him: in popups, while packs are opened, after matches. What just lies about on the menu's pages tells nothing.</summary>
internal static class Reading
{
    public static IEnumerable<Label> Of(World world)
    {
        var pages = MiniMenuController.instance is { Front: not { IsTelling: true } } menu ? menu.Transform : null; // one that tells something counts
        return world.FindComponents<Label>().Where(label => label.Text.Length > 1 && (pages is null || !label.Transform.IsWithin(pages)));
    }

    /// <summary>Things are written in capitals, and in two lines where there is no room for one.</summary>
    public static string Plain(string text) => text.ReplaceLineEndings(" ").ToUpperInvariant();
}
