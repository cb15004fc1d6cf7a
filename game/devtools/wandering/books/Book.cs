namespace FumbleStar;

/// <summary>
/// What somebody was shown of one subject, evening after evening, to be held against the office's file. It is written by what stands on the
/// screen, not by what the game knows. He may begin anew in between, as another user.
/// </summary>
public abstract class Book
{
    private Action<string> tell = static _ => { };

    /// <summary>Tonight's.</summary>
    protected World World { get; private set; } = null!;
    protected IOfficeFile Office { get; private set; } = null!;

    /// <summary>The game is about to start.</summary>
    /// <param name="tell">Hears of what is wrong.</param>
    public void Begin(World world, IOfficeFile office, Action<string> tell)
    {
        (World, Office, this.tell) = (world, office, tell);
        Begins();
    }

    /// <summary>Whoever loses power by now never sees its result.</summary>
    protected static bool IsMatchOver => WanderedGame.Match is { gameState: GameState.gameEnd };

    /// <summary>It can't say yet what it brings.</summary>
    protected bool IsResultLate => IsMatchOver && World.FindComponents<Label>().Exists(static label => label.Object.Name == "later");

    protected void Tell(string fault) => tell(fault);

    protected virtual void Begins() { }

    /// <summary>He is at home for the first time tonight, and nothing moves any more. <see cref="AtRest"/> follows.</summary>
    public virtual void Opens() { }

    /// <summary>Ten times a second, from the start on.</summary>
    public virtual void Follow() { }

    /// <summary>He is about to press something. Whoever presses it again at once means no more by that, and it isn't told.</summary>
    /// <param name="control">Null for a key, or a click anywhere.</param>
    public virtual void Pressed(Control? control) { }

    /// <summary>He is at home, nothing moves any more, and the office has answered everything.</summary>
    public virtual void AtRest() { }

    /// <summary>The evening ends, wherever he is; the world is still there.</summary>
    /// <param name="cut">By a loss of power: nothing more is written, and what the office was being asked may or may not have come there.</param>
    public virtual void Closes(bool cut) { }
}
