namespace FumbleStar;

/// <summary>Draws how many points the user has on the way from a league to the next one, with the prizes between them.</summary>
internal static class LeagueProgress
{
    /// <param name="way">The box "way" of the screen "league-browser".</param>
    public static void Draw(DrawnPart way, League league, int points)
    {
        way.Text("points").Text = league.PointsText(points);
        way.Bar("points-bar").FillAmount = league.ProgressAt(points);
        var requirements = league.Next is { } next ? league.GetRewardRequirements(next.EntryRequirement, League.Milestones) : [];
        for (var i = 0; i < League.Milestones; i++)
        {
            way.Show($"reward-{i + 1}", i < requirements.Length);
            if (i >= requirements.Length) continue;
            DrawMark(way[$"reward-{i + 1}"], requirements[i], i < league.BundleRewards.Length ? league.BundleRewards[i] : "", points);
        }
    }

    private static void DrawMark(DrawnPart mark, int needs, string bundle, int points)
    {
        var reached = points >= needs;
        mark.ReplaceContents($"league-browser/league-detail/way/reward-{(reached ? 1 : 3)}").Text("needs").Text = $"{needs:N0}+";
        if (reached || ItemCollection.Instance.Bundles.ByShortCode(bundle)?.BundleItems is not [var item, ..]) return;
        mark.Picture("money").Sprite = item.Pack?.GetSmallPicture() ?? Widgets.Sprite(item.Kind == Kind.Cash ? "icon-cash" : "icon-coin");
        mark.Picture("money").KeepAspect = true;
        mark.Text("amount").Text = item.Quantity.ToAbbreviatedString(0);
    }
}
