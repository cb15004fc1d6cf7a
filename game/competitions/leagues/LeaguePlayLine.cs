namespace FumbleStar;

/// <summary>Second line of the league's PLAY button: the league's name and, while a season runs, the time left, in turn.</summary>
public sealed class LeaguePlayLine : InterfaceComponent
{
    private const float Width = 600, Height = 40; // size of the visible area in pixels

    private Label name = null!, time = null!;
    private Animator rolling = null!;
    private bool scrolling;

    /// <param name="drawn">Text in the button's layout that this line replaces.</param>
    public static LeaguePlayLine InPlaceOf(Label drawn)
    {
        var place = drawn.RectTransform;
        var window = Widgets.Box(place.Parent!, "Line");
        window.Anchored(place.AnchorMin, place.AnchorMax, by: place.Pivot);
        // The line is higher than the text that it replaces, but its own text appears at the same height.
        window.AnchoredPosition = place.AnchoredPosition + new Vector2(0, (Height - place.Size.Y) / 2);
        window.SetSize(new Vector2(Width, Height));
        window.Object.AddComponent<RectMask>();
        drawn.Object.SetActive(false);
        return window.Object.AddComponent<LeaguePlayLine>(line =>
        {
            (line.name, line.time) = (line.Copy(drawn, "Name"), line.Copy(drawn, "Time"));
            line.rolling = window.Object.GetOrAddAnimator("league-play");
        });
    }

    private Label Copy(Label drawn, string name)
    {
        var label = drawn.CloneWithText(Transform, "").FillingParent();
        (label.Horizontal, label.Object.Name) = (HorizontalAlignment.Center, name);
        return label;
    }

    /// <param name="league">Null shows a friendly match.</param>
    public void Show(League? league)
    {
        name.Text = league is null ? "FRIENDLY MATCH" : $"{league.NameWithLeague.ToUpperInvariant()} MATCH";
        var counts = league is { HasSeasons: true } && league.EndTime > Clock.Now.ToUnixTimeSeconds();
        if (counts) time.Text = $"LEAGUE END IN: {league!.TimeLeft()}";
        if (counts == scrolling) return;
        scrolling = counts;
        rolling.SetTrigger(counts ? "Scroll" : "Stop");
    }
}
