namespace FumbleStar;

/// <summary>The five stats of a team or a player, and the rating that they make. Beside another one it shows what would change.</summary>
public sealed class StatisticsView : InterfaceComponent
{
    /// <summary>As drawings call them, in the order of <see cref="Stat.Of"/>.</summary>
    public static readonly string[] Rows = ["speed", "strength", "agility", "ballcontrol", "stamina"];

    private Drawn panel = null!;
    private ValueTween? counting;
    private float shown; // the rating, perhaps on its way

    public static StatisticsView On(Drawn panel) => panel.Object.GetComponent<StatisticsView>() ?? panel.Object.AddComponent<StatisticsView>(view => view.panel = panel);

    public void ViewStats(Team team) => Show(team, team.Rating);

    public void ViewStats(Player player) => Show(player, player.GetAverageStats());

    /// <summary>What a player would be after his next step.</summary>
    public void ViewUpgradeStats(Player player, int increase)
    {
        var risen = player.Copy();
        risen.Raise(increase);
        Show(risen, risen.GetAverageStats(), player, player.GetAverageStats());
    }

    /// <summary>What a team would be instead of what it is.</summary>
    public void CompareStats(Team now, Team then) => Show(then, then.Rating, now, now.Rating);

    private void Show(Item who, int rating, Item? now = null, int? ratingNow = null)
    {
        var (stats, before) = (Stat.Of(who), now is null ? null : Stat.Of(now));
        for (var i = 0; i < Rows.Length; i++) TeamStatBarController.On(panel[Rows[i]]).Show(stats[i].Value, before?[i].Value);
        ShowRating(panel["rating"], rating, ratingNow ?? rating);
        CountTo(rating);
    }

    /// <summary>A plate with a rating turns green when that is better than another, and red when it is worse.</summary>
    public static void ShowRating(Drawn plate, int rating, int instead)
    {
        plate.Text("number").Text = $"{rating:00}";
        plate.Picture("plate").Sprite = Widgets.Sprite($"Team/rating-plate{(rating > instead ? "-up" : rating < instead ? "-down" : "")}");
    }

    private void CountTo(int rating)
    {
        counting?.Cancel();
        if (shown == 0 || !ActiveAndEnabled) shown = rating;
        else if (shown != rating) counting = World.Tweens.Value(this, shown, rating, TeamStatBarController.ChangeTime, number => panel["rating"].Text("number").Text = $"{MathF.Round(shown = number):00}").OnRealTime();
    }
}
