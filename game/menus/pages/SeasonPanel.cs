namespace FumbleStar;

/// <summary>The part of the league page with the user's season: rank in the table, time left, and points to the next league.</summary>
internal sealed class SeasonPanel(DrawnPart season)
{
    private const float LeagueNumberHeight = 26; // pixels; height of the line with the league's number, which the starter league lacks
    private const float FlashDelay = 1; // seconds from the appearance of the menu until the bar flashes

    private readonly Vector2 namePlace = season.Text("league-name").RectTransform.AnchoredPosition;

    private static ref int SeenPoints => ref MenuMemory.Instance.LeaguePoints;

    public void Show(UserLeague standing, League league, int points)
    {
        season.Picture("emblem").Sprite = league.GetEmblem();
        season.Show("league-number", league.HasSeasons);
        var isCounting = UserLeagueController.instance is { AwaitingResult: true };
        season.Show(["rank", "time-left"], league.HasSeasons && !isCounting);
        season.Show("counting", isCounting);
        season.Text("league-number").Text = league.NumberedName;
        season.Text("league-name").RectTransform.AnchoredPosition = namePlace + new Vector2(0, league.HasSeasons ? 0 : LeagueNumberHeight);
        season.Text("league-name").Text = league.LeagueName.ToUpperInvariant().Replace(' ', '\n');
        season.Text("rank").Text = standing.Rank.AddOrdinal().ToUpperInvariant();
        var flagColor = standing.Rank switch { 1 => "#ffc531", 2 => "#c3d0e2", 3 => "#d6884c", _ => "#3ecf6b" };
        season.Picture("rank-flag-colour").Color = Color.Html(flagColor);
        season.Text("time-left").Text = league.TimeLeft().InTwoLines();
        // Null in the highest league.
        var next = league.Next;
        season.Show("first-season", !league.HasSeasons);
        season.Text("first-season").Text = $"{Math.Max(1, (next?.EntryRequirement ?? 0) - points).WithUnit("POINT")} TO YOUR\nFIRST SEASON";
        season.Text("points-text").Text = league.PointsText(points);
        var bar = season.Bar("points-bar");
        if (points > SeenPoints) bar.StartRoutine(FlashBar(bar));
        SeenPoints = points;
        bar.FillAmount = league.ProgressAt(points);
        season.Show("next-emblem", next is not null);
        season.Picture("next-emblem").Sprite = next?.GetEmblem();
    }

    /// <summary>Flashes the bar after the user has won points, one second after the menu has appeared.</summary>
    private static IEnumerator<Wait> FlashBar(Image bar)
    {
        yield return Wait.For(static () => !LoadingManager.Instance.loading && WaitingPanelController.instance is not { waiting: true });
        yield return Wait.RealSeconds(FlashDelay);
        ProgressBarFlashController.GetOrAddTo(bar).Flash(3);
    }
}
