namespace FumbleStar;

/// <summary>The three of a team as they stand on a screen: <c>Page.Figures("own-team").DrawTeam(team, Expression.Happy)</c>.</summary>
public static class TeamView
{
    /// <param name="bareHeads">Who has taken the helmet off, by places from 0.</param>
    public static void DrawTeam(this UIPlayerCharacterController[] view, Team team, Expression expression = Expression.Normal, params ReadOnlySpan<int> bareHeads)
    {
        for (var place = 0; place < view.Length; place++)
        {
            // A place that nobody has stays empty.
            var player = place < team.players.Length ? team.players[place] : null;
            view[place].Object.SetActive(player is not null);
            if (player is not null) view[place].Show(player, team, expression, bareHeads.Contains(place));
        }
    }
}
