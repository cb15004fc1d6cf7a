namespace Tools;

/// <summary>
/// A user who presses visible controls must make progress. Reports a loading screen, a state of a match or a screen outside the menu that
/// lasts too long.
/// </summary>
/// <param name="where">Returns the name of the user's current screen.</param>
public sealed class StandstillCheck(Func<string> where) : GameCheck
{
    // Longest accepted times in seconds. LongestWait is for loading and for waiting for the server. LongestMatchState is for each state of
    // a match except play. LongestStay is for a screen outside the menu. Play may last twice LongestStay.
    private const double LongestWait = 45, LongestMatchState = 40, LongestStay = 300;

    private string place = "";
    private double since;

    protected override string? Check(double now)
    {
        var (here, limit) = Describe();
        if (here != place) (place, since) = (here, now);
        return now - since > limit ? $"{here} for {limit} seconds" : null;
    }

    private (string Place, double Limit) Describe()
    {
        if (LoadingManager.Instance.loading) return ("loading", LongestWait);
        if (WaitingPanelController.instance is { waiting: true }) return ("waiting for the server", LongestWait);
        if (LevelController.instance is not { } match || match.World.Clock.Paused)
            return (where(), MiniMenuController.instance is null ? LongestStay : double.PositiveInfinity);
        var isPlaying = match.gameState is GameState.playing || match.miniGameMode;
        // A popup is a reaction: without a server, for example, each press on PLAY AGAIN leads to a message.
        var popup = MenuPopupManager.instance?.TopPopup is null ? "" : " with a popup";
        return ($"{match.GameType} {match.gameState}{popup}", isPlaying ? 2 * LongestStay : LongestMatchState);
    }
}
