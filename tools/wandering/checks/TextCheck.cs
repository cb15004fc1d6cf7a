namespace Tools;

/// <summary>No text may be cut off, or too small to read, except for a moment while it moves.</summary>
public sealed class TextCheck(World world) : GameCheck
{
    private const double Patience = 1; // seconds that a text may be unreadable
    private const float SmallestCapitals = 12.5f; // pixels in a window of 1920 x 1080
    private const float JustAppearing = 5; // a text with smaller capitals is growing or shrinking

    private Dictionary<Label, double> unreadableSince = [];

    protected override string? Check(double now)
    {
        var unreadable = world.FindComponents<Label>().Where(static label => FindFault(label) is not null && !IsStopped(label));
        unreadableSince = unreadable.ToDictionary(static label => label, label => unreadableSince.GetValueOrDefault(label, now));
        var lasting = unreadableSince.FirstOrDefault(entry => now - entry.Value >= Patience).Key;
        return lasting is null ? null : $"\"{lasting.Text}\" {FindFault(lasting)} ({lasting.Object.Path})";
    }

    /// <summary>True for texts of a paused match. The pause may have stopped one that was growing.</summary>
    private static bool IsStopped(Label label) => label.World.Clock.Paused
        && LevelController.instance?.hudCanvas is { } display && label.GetComponentInParent<Canvas>() == display;

    public static bool IsVisible(Label label) => label is { ActiveAndEnabled: true, Text: not "", Color.A: > 0 }
        && label.GetComponentInParent<Canvas>() is not { Enabled: false }
        && label.GetComponentInParent<CanvasGroup>() is not { TotalAlpha: <= 0 };

    /// <summary>Returns what is wrong with a text; null for nothing.</summary>
    public static string? FindFault(Label label)
    {
        if (!IsVisible(label)) return null;
        if (label.IsCut) return "is cut off";
        var screen = label.World.Screen;
        var capitals = label.UsedSize * label.RectTransform.WorldScale.Y / MathF.Min(screen.X / 1920, screen.Y / 1080);
        return capitals is > JustAppearing and < SmallestCapitals ? $"is only {capitals:0.0} pixels high" : null;
    }
}
