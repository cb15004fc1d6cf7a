using Orvane.Audio;

namespace FumbleStar;

/// <summary>A chalkboard with the description of a play and a doodle. Both are wiped off before the board shows another play.</summary>
public sealed class Chalkboard : InterfaceComponent
{
    private DrawnPart board = null!;
    private Play? play;

    public static Chalkboard AddTo(DrawnPart board)
    {
        // The animation needs a CanvasGroup to fade the words and the doodle.
        foreach (var part in (ReadOnlySpan<string>)["Words", "Doodle"]) board[part].Object.GetOrAddComponent<CanvasGroup>();
        board.Object.GetOrAddAnimator("chalkboard");
        return board.Object.AddComponent<Chalkboard>(chalk => chalk.board = board);
    }

    public void Write(Play play, bool atOnce)
    {
        this.play = play;
        if (atOnce)
        {
            Wiped();
            return;
        }
        AudioManager.instance?.PlayFromCollection("boardWiped");
        GetComponent<Animator>()!.SetTrigger("Write");
    }

    /// <summary>Writes the new play. The animation calls this when the old one is wiped off.</summary>
    public void Wiped()
    {
        if (play is null) return;
        board.Text("play-name").Text = play.FirstName.ToUpperInvariant();
        board.Text("play-description").Text = InTwoLines(play.Description);
        board.Picture("doodle").Sprite = Resources.FindSprite("Shapes/doodles", play.ShortCode);
        board.Picture("doodle").Enabled = board.Picture("doodle").Sprite is not null;
        AudioManager.instance?.PlayFromCollection("chalkWords");
    }

    internal static string InTwoLines(string text) =>
        text.IndexOf(". ", StringComparison.Ordinal) is > 0 and var end ? $"{text[..(end + 1)]}\n{text[(end + 2)..]}" : text;
}
