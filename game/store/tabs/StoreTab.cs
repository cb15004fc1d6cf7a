namespace FumbleStar;

/// <summary>Base class of the store's tabs, each with cards in front of a background.</summary>
public abstract class StoreTab : ScreenView
{
    private readonly List<IAPCardController> cards = [];
    private CanvasGroup background = null!, cardLayer = null!;
    private IAPCardController? chosen;

    public override string Title => "STORE";
    protected override Control? InitialFocus => FirstUsable;

    /// <summary>The card that gets the focus first; null if none can be pressed.</summary>
    public Control? FirstUsable => (chosen is { Button.IsUsable: true } ? chosen : cards.Find(static card => card.Button.IsUsable))?.Button;

    protected override void Build()
    {
        // Sorts the parts of the layout into two layers: when the tab changes, the cards slide, but the background only fades.
        background = Widgets.Layer(Page.Box, "Background");
        cardLayer = Widgets.Layer(Page.Box, "Cards");
        for (var i = Page.Box.ChildCount - 1; i >= 0; i--)
            if (Page.Box.Child(i) is { Object.Name: var name } part && part != background.Transform && part != cardLayer.Transform)
            {
                part.SetParent((name is "Ground" or "shelves" or "shopkeeper" ? background : cardLayer).Transform);
                part.SetAsFirstSibling();
            }
        if (Page.Has("shopkeeper")) Shopkeeper.Create(Page["shopkeeper"]);
        AddCards();
    }

    /// <summary>Adds the cards. Called once.</summary>
    protected abstract void AddCards();

    /// <summary>Creates a card in a box of this tab.</summary>
    /// <param name="place">Name of the box.</param>
    /// <param name="template">Name of the box whose layout contains a card. The card is copied to the other boxes.</param>
    protected IAPCardController AddCard(string place, string template)
    {
        var drawn = Page[place];
        drawn.Object.SetActive(true);
        if (place != template) drawn.ReplaceContents($"{Drawing}/{template}");
        var card = IAPCardController.Create(drawn);
        card.Reached.Add(() => Choose(card));
        cards.Add(card);
        if (chosen is null) Choose(card);
        return card;
    }

    protected override void Show(User user)
    {
        foreach (var card in cards) card.DrawButton();
    }

    /// <summary>If the highlighted card can't be pressed, highlights the first card that can.</summary>
    protected override void OnStart()
    {
        base.OnStart();
        if (chosen is { Button.IsUsable: false } && cards.Find(static card => card.Button.IsUsable) is { } other) Choose(other);
    }

    private void Choose(IAPCardController card)
    {
        if (chosen == card) return;
        card.Button.TakeSelectionFrom(cards.Select(static card => card.Button));
        if (chosen is not null) chosen.Chosen = false;
        (chosen = card).Chosen = true;
    }

    // --- Change of tab ---

    /// <param name="side">1 to slide in from the right, -1 from the left.</param>
    public void SlideIn(int side, float seconds)
    {
        background.Alpha = 0;
        World.Tweens.Fade(background, 1, seconds).OnRealTime();
        Slide(side, 0, seconds);
    }

    public void SlideOut(int side, float seconds)
    {
        cardLayer.Interactable = false;
        World.Tweens.Fade(cardLayer, 0, seconds).OnRealTime();
        Slide(0, -side, seconds);
        Object.Destroy(seconds);
    }

    private void Slide(int from, int to, float seconds)
    {
        var (place, width) = (cardLayer.RectTransform, RectTransform.Size.X);
        place.AnchoredPosition = new Vector2(from * width, 0);
        World.Tweens.MoveAnchored(place, new Vector2(to * width, 0), seconds).Ease(Curve.InOut).OnRealTime();
    }
}
