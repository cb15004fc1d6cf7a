using Orvane.Audio;

namespace FumbleStar;

/// <summary>A board with "Words" and a "Doodle" on it. Before others are written, both are wiped.</summary>
public sealed class Chalkboard : InterfaceComponent
{
    private Drawn board = null!;
    private Play? play;

    public static Chalkboard On(Drawn board)
    {
        foreach (var part in (ReadOnlySpan<string>)["Words", "Doodle"]) board[part].Object.GetOrAddComponent<CanvasGroup>(); // to be wiped
        board.Object.MovesLike("chalkboard");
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

    /// <summary>Called by the movement when the board is empty.</summary>
    public void Wiped()
    {
        if (play is null) return;
        board.Text("play-name").Text = play.FirstName.ToUpperInvariant();
        board.Text("play-description").Text = InTwoLines(play.Description);
        board.Picture("doodle").Sprite = Resources.FindSprite("Shapes/doodles", play.ShortCode);
        board.Picture("doodle").Enabled = board.Picture("doodle").Sprite is not null;
        AudioManager.instance?.PlayFromCollection("chalkWords");
    }

    internal static string InTwoLines(string text) => text.IndexOf(". ", StringComparison.Ordinal) is > 0 and var end ? $"{text[..(end + 1)]}\n{text[(end + 2)..]}" : text;
}
