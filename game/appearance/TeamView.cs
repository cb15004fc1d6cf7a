namespace FumbleStar;

/// <summary>Shows a team's three players on a screen: <c>Page.Figures("own-team").DrawTeam(team, Expression.Happy)</c>.</summary>
public static class TeamView
{
    /// <param name="bareHeads">Indices of the players who have taken the helmet off.</param>
    public static void DrawTeam(this UIPlayerCharacterController[] view, Team team,
        Expression expression = Expression.Normal, params ReadOnlySpan<int> bareHeads)
    {
        for (var place = 0; place < view.Length; place++)
        {
            // Places without a player stay empty.
            var player = place < team.players.Length ? team.players[place] : null;
            view[place].Object.SetActive(player is not null);
            if (player is not null) view[place].Show(player, team, expression, bareHeads.Contains(place));
        }
    }
}
