namespace FumbleStar;

/// <summary>
/// Shows the contents of a bundle in a box of a screen. A suit is shown on a player's figure. Other items are shown side by side or, if
/// there are too many, one after another. The box needs a part "wearer" for the figure, a part "things" for other items, or both.
/// </summary>
public sealed class BundleButtonController : Component
{
    public enum BundleButtonDisplayType { ExpandCards, FanCards }

    private static readonly string[] wearers = ["tobyfizz", "sidsnooze", "brunoboulder", "dezbonk"];

    public bool autoDisplayType = true; // true to show few items side by side, and many one after another
    public int minItemsForFanDisplay = 5;
    public BundleButtonDisplayType displayType;
    public float fanCycleTime = 3; // seconds for which each item is shown, if they appear one after another

    private DrawnPart drawn = null!;
    private string template = "";
    private Routine? cycle;

    /// <param name="template">Path of the layout for one item, which needs a box "thing" and may have a text "words".</param>
    internal static BundleButtonController AddTo(DrawnPart drawn, string template) =>
        drawn.Object.AddComponent<BundleButtonController>(made => (made.drawn, made.template) = (drawn, template));

    public void Draw(Bundle bundle)
    {
        if (bundle.Color != 0 && drawn.Has("outline"))
        {
            var outline = drawn.Picture("outline");
            outline.Color = ColorUtils.ColorFromInt(bundle.Color).WithAlpha(outline.Color.A);
        }
        if (bundle.IsSuit()) ShowSuit(bundle);
        else ShowItems(bundle.BundleItems);
    }

    /// <summary>Shows the figure of a player in the suit. The same suit always has the same player.</summary>
    private void ShowSuit(Bundle suit)
    {
        var number = Array.FindAll(ItemCollection.Instance.Bundles, BundleContents.IsSuit).IndexOf(suit);
        var wearer = ItemCollection.Instance.Players.ByShortCode(wearers[Math.Max(0, number) % wearers.Length])!;
        drawn.Figure("wearer").Show(wearer, suit.CreateTeam(), Expression.Happy);
    }

    private void ShowItems(BundleItem[] items)
    {
        if (autoDisplayType)
            displayType = items.Length >= minItemsForFanDisplay ? BundleButtonDisplayType.FanCards : BundleButtonDisplayType.ExpandCards;
        var room = drawn["things"].Clear().Box;
        var cards = Array.ConvertAll(items, item =>
        {
            var card = Widgets.DrawnPart(room, template);
            BundleItemUI.Init(card["thing"], item, card.Has("words") ? card.Text("words") : null);
            return card.Object.AddComponent<CanvasGroup>().Pinned(Anchors.Center);
        });
        if (displayType == BundleButtonDisplayType.FanCards && cards.Length > 1)
        {
            RestartRoutine(ref cycle, ShowInTurn(cards));
            return;
        }
        for (var i = 0; i < cards.Length; i++)
        {
            var aside = (i - (cards.Length - 1) / 2f) * room.Size.X / cards.Length;
            cards[i].RectTransform.AnchoredPosition = new Vector2(aside, 0);
        }
    }

    private IEnumerator<Wait> ShowInTurn(CanvasGroup[] cards)
    {
        var moves = Array.ConvertAll(cards, static card => card.Object.GetOrAddAnimator("fan-card"));
        while (true)
            foreach (var card in moves)
            {
                card.SetTrigger("Show");
                yield return Wait.RealSeconds(fanCycleTime);
                card.SetTrigger("Hide");
            }
    }
}
