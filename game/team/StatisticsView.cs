namespace FumbleStar;

/// <summary>
/// Shows the five stats and the rating of a team or a player. Can also show how a change of players or a new level affects them.
/// </summary>
public sealed class StatisticsView : InterfaceComponent
{
    /// <summary>Names of the stats in the layouts of screens, in the order of <see cref="Stat"/>.</summary>
    public static readonly string[] Rows = ["speed", "strength", "agility", "ballcontrol", "stamina"];

    private DrawnPart panel = null!;
    private ValueTween? counting;
    private float shown; // rating on the screen; between the old and the new one while it counts

    public static StatisticsView GetOrAddTo(DrawnPart panel) =>
        panel.Object.GetComponent<StatisticsView>() ?? panel.Object.AddComponent<StatisticsView>(view => view.panel = panel);

    /// <param name="who">A team, or a player.</param>
    public void ViewStats(Item who) => Show(SkillStats.Of(who));

    /// <summary>Shows what the next level would add to a player's stats.</summary>
    public void ViewUpgradeStats(Player player, int increase)
    {
        var upgraded = player.Copy();
        upgraded.AddToStats(increase);
        CompareStats(SkillStats.Of(player), SkillStats.Of(upgraded));
    }

    /// <summary>Shows the stats that a change would bring, and how they differ from the current ones.</summary>
    public void CompareStats(SkillStats now, SkillStats then) => Show(then, now);

    private void Show(SkillStats who, SkillStats? now = null)
    {
        var (stats, before) = (Stat.Of(who), now is { } known ? Stat.Of(known) : null);
        for (var i = 0; i < Rows.Length; i++) TeamStatBarController.GetOrAddTo(panel[Rows[i]]).Show(stats[i].Value, before?[i].Value);
        ShowRating(panel["rating"], who.Rating, (now ?? who).Rating);
        CountTo(who.Rating);
    }

    /// <summary>Writes a rating on a plate: green if it is better than another rating, red if it is worse.</summary>
    public static void ShowRating(DrawnPart plate, int rating, int comparedTo)
    {
        plate.Text("number").Text = $"{rating:00}";
        var kind = rating > comparedTo ? "-up" : rating < comparedTo ? "-down" : "";
        plate.Picture("plate").Sprite = Widgets.Sprite($"Team/rating-plate{kind}");
    }

    private void CountTo(int rating)
    {
        counting?.Cancel();
        if (shown == 0 || !ActiveAndEnabled) shown = rating;
        else if (shown != rating)
            counting = World.Tweens.Value(this, shown, rating, TeamStatBarController.ChangeTime, number =>
                panel["rating"].Text("number").Text = $"{MathF.Round(shown = number):00}").OnRealTime();
    }
}
