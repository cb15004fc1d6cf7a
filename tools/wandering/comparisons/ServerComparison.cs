namespace Tools;

/// <summary>
/// Compares one subject, such as money or news, between the screen and the server's data, over all sessions of a simulated user. Derived
/// classes read the texts on the screen, not the state of the game. A later session may belong to another user.
/// </summary>
public abstract class ServerComparison
{
    private Action<string> report = static _ => { };

    /// <summary>The world of the current session.</summary>
    protected World World { get; private set; } = null!;
    protected IServerRecords Records { get; private set; } = null!;

    /// <summary>Called at the start of each session, before the game starts.</summary>
    /// <param name="report">Called with a message for each fault.</param>
    public void BeginSession(World world, IServerRecords records, Action<string> report)
    {
        (World, Records, this.report) = (world, records, report);
        OnBegin();
    }

    /// <summary>
    /// True from the end of a match until the user leaves its result screen. If the session ends before that, the user never sees the
    /// result.
    /// </summary>
    protected static bool IsMatchOver => SimulatedSession.Match is { gameState: GameState.gameEnd };

    /// <summary>True if the result of a match can't show the rewards yet, as the server is late.</summary>
    protected bool IsResultLate => IsMatchOver && World.FindComponents<Label>().Exists(static label => label.Object.Name == "later");

    protected void Report(string fault) => report(fault);

    protected virtual void OnBegin() { }

    /// <summary>Called about ten times per second of game time.</summary>
    public virtual void OnTick() { }

    /// <summary>Called before each press in the menu or on a result screen, but not before quick repetitions of the same press.</summary>
    /// <param name="control">The pressed control; null if the user presses a key, or clicks at a random position.</param>
    public virtual void OnPressed(Control? control) { }

    /// <summary>Called on the home screen, after a pause in which animations end and the server answers.</summary>
    public virtual void OnHomeScreen() { }

    /// <summary>Called at the end of each session, on any screen, before the world is disposed.</summary>
    /// <param name="cut">True after a power cut: nothing more is saved, and pending requests may not have reached the server.</param>
    public virtual void OnClose(bool cut) { }
}
