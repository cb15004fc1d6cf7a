namespace FumbleStar;

/// <summary>Teams of the match, and their colours in the stadium: on flags, end zones and most fans.</summary>
public static class MatchTeams
{
    private static readonly Color DefaultHomeColor = Color.Html("#f2553d"), DefaultGuestColor = Color.Html("#1fb4dc");

    public static Team? Of(bool team2) =>
        GameSettings.Instance.GetRecord<Team>(team2 ? FS2Settings.GAMEPLAY_TEAM2_KEY : FS2Settings.GAMEPLAY_TEAM1_KEY);

    public static Sprite? EmblemOf(bool team2) =>
        Of(team2) is { } team ? team.GetEmblem() : Resources.Sprite("TeamEmblems", team2 ? "midnight-owls" : "copper-foxes");

    /// <summary>Returns the colour of the team's jersey, or a default colour without a match.</summary>
    public static Color ColorOf(bool team2) =>
        Of(team2)?.wornJersey is { } jersey ? ColorUtils.ColorFromInt(jersey.ColorBase) : team2 ? DefaultGuestColor : DefaultHomeColor;
}

/// <summary>
/// Raises an event when the user gets a new opponent, as after each win in a knockout run. Flags, fans and the end zone then take the new
/// colours.
/// </summary>
public sealed class OpponentWatcher : Component
{
    private Team? currentTeam;

    public readonly Listeners Changed = new();

    protected override void OnWake() => currentTeam = MatchTeams.Of(team2: true);

    protected override void OnFrame()
    {
        if (MatchTeams.Of(team2: true) is not { } opponent || opponent == currentTeam) return;
        currentTeam = opponent;
        Changed.Invoke();
    }
}
