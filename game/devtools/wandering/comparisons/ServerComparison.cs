namespace FumbleStar;

/// <summary>
/// Remembers what the user was shown of one subject in all sessions, to compare it with the server's data. It reads the screen, not the
/// state of the game. Between two sessions, the user may start again as another one.
/// </summary>
public abstract class ServerComparison
{
    private Action<string> report = static _ => { };

    /// <summary>The world of the current session.</summary>
    protected World World { get; private set; } = null!;
    protected IServerRecords Office { get; private set; } = null!;

    /// <summary>Called before the game starts.</summary>
    /// <param name="tell">Called with each fault.</param>
    public void BeginSession(World world, IServerRecords office, Action<string> tell)
    {
        (World, Office, this.report) = (world, office, tell);
        OnBegin();
    }

    /// <summary>True if a match has just ended. If the power fails now, the user never sees its result.</summary>
    protected static bool IsMatchOver => SimulatedSession.Match is { gameState: GameState.gameEnd };

    /// <summary>True if a match has ended, and its result can't show the rewards yet.</summary>
    protected bool IsResultLate => IsMatchOver && World.FindComponents<Label>().Exists(static label => label.Object.Name == "later");

    protected void Report(string fault) => report(fault);

    protected virtual void OnBegin() { }

    /// <summary>Called once per session: on the home screen, when nothing moves any more. <see cref="OnHomeScreen"/> follows.</summary>
    public virtual void OnOpen() { }

    /// <summary>Called ten times a second from the start on.</summary>
    public virtual void OnTick() { }

    /// <summary>Called before the user presses something, but not again for the second of two quick presses.</summary>
    /// <param name="control">Null for a key, or a click anywhere.</param>
    public virtual void OnPressed(Control? control) { }

    /// <summary>Called on the home screen, when nothing moves any more and the server has answered everything.</summary>
    public virtual void OnHomeScreen() { }

    /// <summary>Called when the session ends, wherever the user is. The world still exists.</summary>
    /// <param name="cut">
    /// True after a power cut: nothing more is saved, and pending requests may or may not have reached the server.
    /// </param>
    public virtual void OnClose(bool cut) { }
}
