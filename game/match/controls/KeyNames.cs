namespace FumbleStar;

/// <summary>What is written on the keys by which somebody plays, as content/settings/controls.json has them; arrows need no name.</summary>
/// <param name="Kick">Any of them taps at a kick-off; this one is told.</param>
internal sealed record KeyNames(string Jump, string Action, string Kick, string? Left = null, string? Right = null)
{
    public static readonly KeyNames Alone = new("SPACE", "X", Kick: "SPACE");
    private static readonly KeyNames first = new("W", "F", Kick: "F", "A", "D"), second = new("UP", "ENTER", Kick: "ENTER");

    /// <param name="player">0 or 1, of two at one machine.</param>
    public static KeyNames OfTwo(int player) => player == 0 ? first : second;
}
