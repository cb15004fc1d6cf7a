namespace FumbleStar;

/// <summary>
/// A scrolling row of team cards, with buttons for the team in the middle. Cards are created when they come near to the middle.
/// </summary>
public sealed class TeamRow : InterfaceComponent
{
    private const int CardsAhead = 3; // cards created on either side of the middle one
    private const float Ring = 8; // pixels by which the focus ring is larger than a card on each side

    private TeamSelectCardController?[] cards = [];
    private RectTransform[] places = [];
    private Action<TeamSelectCardController, int> show = null!;
    private DrawnPart page = null!;
    private Vector2 selectPlace;

    public MinimalScrollViewController Row { get; private set; } = null!;

    /// <param name="page">The screen "team-select".</param>
    /// <param name="show">Fills in a card for the team with the given index.</param>
    public static TeamRow AddTo(DrawnPart page, int count, int first, Action<TeamSelectCardController, int> show) =>
        page.Object.AddComponent<TeamRow>(teams =>
        {
            (teams.page, teams.show) = (page, show);
            (teams.cards, teams.places) = (new TeamSelectCardController?[count], new RectTransform[count]);
            teams.Row = page["carousel"].Carousel("cardLand");
            teams.Row.AssignContent(count, (place, i) =>
            {
                teams.places[i] = place;
                return Widgets.Picture(place, "ring-upright").FillingParent(new Padding(-Ring, -Ring, -Ring, -Ring)).Object;
            }, first);
            teams.Row.ConnectArrows(page.Button("previous"), page.Button("next"));
            var (select, beside) = (page.Button("select"), page.Button("upgrade"));
            teams.Row.SetNeighbours(null, select);
            (select.NeighbourLeft, beside.NeighbourRight) = (beside, select);
            teams.selectPlace = page["select"].Box.AnchoredPosition;
        });

    /// <summary>Shows or hides the button beside "select". Without it, "select" moves to the middle.</summary>
    public void ShowSecondButton(bool offered)
    {
        page.Show("upgrade", offered);
        page["select"].Box.AnchoredPosition = offered ? selectPlace : selectPlace with { X = page["choice"].Box.Size.X / 2 };
    }

    /// <summary>Updates all cards created so far.</summary>
    public void Refresh()
    {
        for (var i = 0; i < cards.Length; i++)
            if (cards[i] is { } card) show(card, i);
    }

    protected override void OnFrame()
    {
        for (var away = 0; away <= CardsAhead; away++)
            // Creates at most one card in each frame, so that scrolling doesn't stutter.
            if (CreateCard(Row.Current + away) || CreateCard(Row.Current - away)) return;
    }

    private bool CreateCard(int number)
    {
        if (number < 0 || number >= cards.Length || cards[number] is not null) return false;
        var card = cards[number] = Widgets.Card<TeamSelectCardController>(places[number]).Pinned(Anchors.Center);
        card.Button.Destroy(); // the box around the card is already a button
        card.Object.GetOrAddComponent<CanvasGroup>().CatchesPointers = false;
        show(card, number);
        return true;
    }
}
