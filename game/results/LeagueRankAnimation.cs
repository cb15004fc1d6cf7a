namespace FumbleStar;

/// <summary>
/// Shows the user's neighbours in the league table. The user's row climbs past the teams that the user has overtaken by this match.
/// </summary>
/// <param name="earlier">The user's league when the match ended. If the user was promoted since then, a message replaces the table.</param>
internal sealed class LeagueRankAnimation(DrawnPart table, UserLeague? earlier)
{
    private const int Places = 5, OwnPlace = 2; // number of rows in the layout, and index of the user's row
    private const float RowHeight = 84;
    private const float PlaceTime = 0.4f; // seconds for each place that the user's row climbs

    private readonly (DrawnPart Row, Vector2 Top)[] otherRows =
        [RowAt(table, "row-1", 0), RowAt(table, "row-2", 1), RowAt(table, "row-4", 3), RowAt(table, "row-5", 4)];
    private readonly (DrawnPart Row, Vector2 Top) ownRow = RowAt(table, "own-row", OwnPlace), arrow = RowAt(table, "climb", OwnPlace);

    private int topPlace;               // table place in the top row, from 0
    private int[] neighbourPlaces = []; // table places of the other teams that are shown, from 0

    /// <summary>Returns a row of the table's layout, and the position that it would have as the first row.</summary>
    private static (DrawnPart, Vector2) RowAt(DrawnPart table, string name, int place) =>
        (table[name], table[name].Box.AnchoredPosition + new Vector2(0, place * RowHeight));

    /// <param name="won">League points from this match; null until they are known.</param>
    public void Show(User user, int? won, RevealTimeline timeline)
    {
        var (league, oldLeague) = (League.Of(user), ItemCollection.Instance.Leagues.ById(earlier?.LeagueId));
        var isPromoted = league?.Number > oldLeague?.Number;
        if (isPromoted) ShowLeague(oldLeague, next: league, $"UP WE GO, TO THE {league!.LeagueName.ToUpperInvariant()}!");
        else ShowLeague(league, league?.Next, league is { HasSeasons: false } ? LeagueTableController.WayToFirstSeason(user) : null);

        var hasTable = league is { HasSeasons: true } && !isPromoted;
        var group = hasTable ? ItemCollection.Instance.LeagueGroup.OrderBy(static member => member.Rank).ToArray() : [];
        var place = Math.Max(0, Array.FindIndex(group, member => member.UserId == user.Id));
        var points = group.Length > 0 ? group[place].Trophies
            : isPromoted && oldLeague!.HasSeasons ? earlier!.SeasonTrophies + (won ?? 0)
            : user.League?.Score ?? 0;
        if (won > points) won = null; // a new season has begun, which resets all points
        ShowOwn(user, won, hasRank: group.Length > 0);
        ShowNeighbours(group, place);

        var passed = group.Skip(place + 1).Count(member => member.Trophies > points - won);
        Climb(from: Math.Min(place + passed, topPlace + Places - 1), to: place, points, won ?? 0, timeline);
    }

    /// <param name="words">Message in place of the table; null if there is a table.</param>
    private void ShowLeague(League? league, League? next, string? words)
    {
        table.Picture("league-emblem").Sprite = league?.GetEmblem();
        table.Text("league-name").Text = league?.LeagueName.ToUpperInvariant() ?? "";
        table.Show("no-season", words is not null);
        table.Text("no-season").Text = words?.InTwoLines() ?? "";
        table["no-season"].Picture("next-league").Sprite = next?.GetEmblem();
    }

    private void ShowOwn(User user, int? won, bool hasRank)
    {
        ownRow.Row.Picture("emblem").Sprite = CurrentUser.Instance.Team?.GetEmblem();
        ownRow.Row.Text("team").Text = user.SecondName.ToUpperInvariant();
        ownRow.Row.Show("points-won", won > 0);
        ownRow.Row.Text("points-won").Text = $"+{won}";
        ownRow.Row.Show("rank", hasRank);
    }

    /// <param name="place">The user's place, from 0.</param>
    private void ShowNeighbours(LeagueGroupMember[] group, int place)
    {
        topPlace = Math.Clamp(place - OwnPlace, 0, Math.Max(0, group.Length - Places));
        neighbourPlaces = [.. Enumerable.Range(topPlace, Math.Min(Places, group.Length)).Where(other => other != place)];
        for (var i = 0; i < otherRows.Length; i++)
        {
            otherRows[i].Row.Object.SetActive(i < neighbourPlaces.Length);
            if (i >= neighbourPlaces.Length) continue;
            var (row, member) = (otherRows[i].Row, group[neighbourPlaces[i]]);
            row.Picture("emblem").Sprite = member.GetEmblem();
            (row.Text("team").Text, row.Text("points").Text) = (member.SecondName.ToUpperInvariant(), $"{member.Trophies}");
        }
    }

    /// <summary>Moves the user's row up place by place. The points of this match are added at the end.</summary>
    private void Climb(int from, int to, int points, int won, RevealTimeline timeline)
    {
        arrow.Row.Object.SetActive(from > to);
        if (from == to) Step(from, to, seconds: 0);
        for (var place = from; place > to; place--) Step(place, place - 1, PlaceTime);

        void Step(int begin, int end, float seconds) => timeline.Then(seconds, done =>
        {
            // A step is called with 0 as soon as it is added to the timeline. Only the first step may place the rows then.
            if (done == 0 && begin < from) return;
            PlaceRows(float.Lerp(begin, end, Maths.Smooth(done)), to);
            ownRow.Row.Text("points").Text = $"{(done == 1 && end == to ? points : points - won)}";
        });
    }

    /// <param name="at">Current place of the user's row, from 0. Not a whole number while the row moves between two places.</param>
    /// <param name="now">Final place of the user's row. Teams that it passes move down one place.</param>
    private void PlaceRows(float at, int now)
    {
        PlaceRow(ownRow, at - topPlace, (int)MathF.Round(at));
        PlaceRow(arrow, at - topPlace);
        for (var i = 0; i < neighbourPlaces.Length; i++)
        {
            var place = neighbourPlaces[i] - (neighbourPlaces[i] > now ? Math.Clamp(at - neighbourPlaces[i] + 1, 0, 1) : 0);
            PlaceRow(otherRows[i], place - topPlace, (int)MathF.Round(place));
        }
    }

    private static void PlaceRow((DrawnPart Row, Vector2 Top) row, float place, int? rank = null)
    {
        row.Row.Box.AnchoredPosition = row.Top - new Vector2(0, place * RowHeight);
        if (rank is { } number) row.Row.Text("rank").Text = $"{number + 1}";
    }
}
