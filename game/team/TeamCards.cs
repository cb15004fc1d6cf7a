using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Cards of the team's three players, shown in place of their figures while a card is being dragged. A dragged player's own place is empty.
/// </summary>
internal sealed class TeamCards
{
    private const float SlideTime = 0.75f, BurstTime = 0.6f; // seconds for a replaced card to slide out; for a burst behind the new one
    private const float SlideDistance = 2000; // pixels that the card of a replaced player slides to the right

    private readonly DrawnPart page;
    private readonly DrawnPart[] places = new DrawnPart[3];
    private readonly PlayerItemCardController[] cards = new PlayerItemCardController[3];
    private bool areShown;

    /// <param name="page">Must have boxes "place1" to "place3".</param>
    public TeamCards(DrawnPart page)
    {
        this.page = page;
        for (var i = 0; i < places.Length; i++)
        {
            places[i] = page[$"place{i + 1}"];
            cards[i] = Widgets.AddCard<PlayerItemCardController>(places[i].Box);
            places[i].Picture("mark").Transform.SetAsLastSibling();
            places[i].Object.SetActive(false);
        }
    }

    public int Count => cards.Length;
    public PlayerItemCardController this[int place] => cards[place];
    public RectTransform PlaceOf(int place) => places[place].Box;

    public bool InUse => places[0].Object.ActiveSelf;

    /// <summary>Shows the cards of a team's players.</summary>
    /// <returns>False if the cards were shown already.</returns>
    public bool ShowCards(Team team)
    {
        var wereHidden = !areShown;
        areShown = true;
        for (var i = 0; i < cards.Length; i++)
        {
            places[i].Object.SetActive(true);
            places[i].Show("mark", false);
            ShowGap(i, false);
            cards[i].Show(team.players[i], team);
            if (wereHidden) cards[i].Animate("FlipY");
        }
        return wereHidden;
    }

    /// <summary>Starts the animation that hides the cards. Call Deactivate when it has ended.</summary>
    public void Hide()
    {
        areShown = false;
        foreach (var card in cards) card.Animate("Hide");
    }

    public void Deactivate()
    {
        foreach (var place in places) place.Object.SetActive(false);
    }

    public void Refresh(Team team)
    {
        for (var i = 0; i < cards.Length; i++) cards[i].Show(team.players[i], team);
    }

    public void ShowGap(int place, bool gap)
    {
        places[place].Show("gap", gap);
        cards[place].Object.SetActive(!gap);
    }

    /// <summary>Marks the place that the dragged card would take, or removes the mark.</summary>
    public void Mark(int place, bool on) => places[place].Show("mark", on);

    /// <summary>
    /// Celebrates a player who has joined the team. If all three players have the same rarity above common, celebrates all of them.
    /// </summary>
    public void CelebrateNewcomer(Player newcomer, int place, Team team)
    {
        cards[place].Show(newcomer, team);
        cards[place].Face.ShowBriefly(Expression.Happy);
        cards[place].Animate("Pop");
        var alike = newcomer.Rarity > (int)Item.ItemRarity.Common
            && Array.TrueForAll(team.players, player => player.Rarity == newcomer.Rarity);
        for (var i = 0; i < places.Length; i++)
            if (i == place || alike) Burst(places[i].Box, team.players[i]);
        AudioManager.instance?.PlayFromCollection(team.IsElite() ? "eliteTeamSwap" : newcomer.IsElite() ? "eliteSwap" : "cardLand");
    }

    private static void Burst(RectTransform place, Player newcomer)
    {
        var burst = Widgets.Picture(place, "Team/card-burst").Pinned(Anchors.Center);
        Widgets.Picture(burst.Transform, "Team/card-burst-colour").FillingParent().Color = newcomer.Rarity switch
        {
            (int)Item.ItemRarity.Epic => Palette.Gold,
            (int)Item.ItemRarity.Rare => Color.Html("#8fc0ff"),
            _ => Color.Html("#f6bf8c"),
        };
        Widgets.Picture(burst.Transform, "Team/card-burst-light").FillingParent();
        burst.Transform.SetAsFirstSibling();
        var (group, tweens) = (burst.Object.AddComponent<CanvasGroup>(), burst.World.Tweens);
        tweens.Value(burst, 0.3f, 1.1f, BurstTime, size => burst.Transform.LocalScale = new Vector3(size)).Ease(Curve.OutBack).OnRealTime();
        tweens.Value(burst, 1, 0, BurstTime / 2, alpha => group.Alpha = alpha).After(BurstTime).OnRealTime()
            .Then(() => burst.Object.Destroy());
    }

    /// <summary>Slides the card of a replaced player off the screen.</summary>
    public ValueTween SlideOut(Player left, Team team, int place)
    {
        var box = Widgets.Box(page.Box, "Replaced");
        var from = places[place].Box;
        box.Anchored(from.AnchorMin, from.AnchorMax, by: from.Pivot);
        (box.SizeDelta, box.AnchoredPosition) = (from.SizeDelta, from.AnchoredPosition);
        box.SetAsFirstSibling();
        var card = Widgets.AddCard<PlayerItemCardController>(box);
        card.Show(left, team);
        card.Face.DrawFace(Expression.Sad);
        card.Animate("Swap");
        AudioManager.instance?.MenuSwish();
        return box.Object.World.Tweens.MoveAnchored(box, from.AnchoredPosition + new Vector2(SlideDistance, 0), SlideTime)
            .Ease(Curve.In).OnRealTime().Then(() => box.Object.Destroy());
    }
}
