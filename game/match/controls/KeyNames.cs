namespace FumbleStar;

/// <summary>
/// Labels of a user's keys, as in content/settings/controls.json. Left and Right are null for arrow keys, which need no label.
/// That file names keys as on an American keyboard. It also has the keys with the labels A and W on French keyboards, which are Q and Z
/// there, and the key with the label X on Dvorak keyboards, which is B there.
/// </summary>
/// <param name="Kick">Key that is shown at a kick-off, where any key of the user works.</param>
internal sealed record KeyNames(string Jump, string Action, string Kick, string? Left = null, string? Right = null)
{
    public static readonly KeyNames ForSingleUser = new("SPACE", "X", Kick: "SPACE");
    private static readonly KeyNames first = new("W", "F", Kick: "F", "A", "D"), second = new("UP", "ENTER", Kick: "ENTER");

    /// <param name="player">Index of the user, 0 or 1.</param>
    public static KeyNames ForOneOfTwo(int player) => player == 0 ? first : second;
}
