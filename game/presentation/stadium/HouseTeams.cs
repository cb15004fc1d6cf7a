namespace FumbleStar;

/// <summary>The colours in which the stadium receives the teams of the match: flags, end zones, and most of those who watch.</summary>
public static class HouseTeams
{
    private static readonly Color Home = Color.Html("#f2553d"), Guests = Color.Html("#1fb4dc");

    public static Team? Of(bool team2) => GameSettings.Instance.GetRecord<Team>(team2 ? FS2Settings.GAMEPLAY_TEAM2_KEY : FS2Settings.GAMEPLAY_TEAM1_KEY);

    public static Sprite? EmblemOf(bool team2) =>
        Of(team2) is { } team ? team.GetEmblem() : Resources.Sprite("TeamEmblems", team2 ? "midnight-owls" : "copper-foxes");

    /// <summary>That of the team's jersey; without a match there are house colours.</summary>
    public static Color ColorOf(bool team2) =>
        Of(team2)?.wornJersey is { } jersey ? ColorUtils.ColorFromInt(jersey.ColorBase) : team2 ? Guests : Home;
}
