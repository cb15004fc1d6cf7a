namespace FumbleStar;

/// <summary>
/// Labels of a user's keys, as in content/settings/controls.json. Left and Right are null for arrow keys, which need no label.
/// The labels A and W are true on French keyboards, too: there, these keys are called Q and Z in that file.
/// </summary>
/// <param name="Kick">Key that is shown at a kick-off, where any key of the user works.</param>
internal sealed record KeyNames(string Jump, string Action, string Kick, string? Left = null, string? Right = null)
{
    public static readonly KeyNames ForSingleUser = new("SPACE", "X", Kick: "SPACE");
    private static readonly KeyNames first = new("W", "F", Kick: "F", "A", "D"), second = new("UP", "ENTER", Kick: "ENTER");

    /// <param name="player">Index of the user, 0 or 1.</param>
    public static KeyNames ForOneOfTwo(int player) => player == 0 ? first : second;
}
