using Orvane.Audio;
using Orvane.UI;

namespace FumbleStar;

/// <summary>Scrolling row of cards for pieces of kit, or for whole kits. The cards hang on hooks and swing when the user scrolls.</summary>
public sealed class KitCardRow : InterfaceComponent
{
    // Pixels. Cards hang from hooks: HookAbove is the space for the hook above a card. The card swings about a point HookPoint above it.
    private const float CardHeight = 240, HookAbove = 62, HookPoint = 50;
    private const float SwingSpeed = 160; // scrolling speed from which cards swing, in pixels a second

    private CardStrip items = null!, kits = null!;
    private float lastSpeed;

    private CardStrip Shown => items.Object.ActiveSelf ? items : kits;

    /// <summary>Button of the card for the worn piece or kit, if it is visible; otherwise of the first visible card.</summary>
    public Control? FocusTarget => Shown.Cards.Where(Shown.IsInSight)
        .OrderBy(static card => !card.Chosen).ThenBy(Shown.IndexOf).FirstOrDefault()?.Button;

    /// <param name="pressed">Called with a card that was pressed, and its index.</param>
    /// <param name="store">Called when the last card is pressed, which leads to the store.</param>
    public static KitCardRow Create(DrawnPart place, Action<ItemCardController, int> pressed, Action store)
    {
        place.Clear();
        return place.Object.AddComponent<KitCardRow>(cardRow =>
        {
            cardRow.items = cardRow.CreateStrip<ItemCardController>(18, pressed, store);
            cardRow.kits = cardRow.CreateStrip<KitCardController>(23, pressed, store);
            cardRow.kits.Object.AddComponent<BetterToggleGroup>(static asked => asked.allowSwitchOff = true);
            cardRow.kits.Object.AddComponent<ScrollToggleChooser>(static asked => asked.scrollTolerance = 0.01f);
        });
    }

    private CardStrip CreateStrip<TCard>(float spacing, Action<ItemCardController, int> pressed, Action store)
        where TCard : ItemCardController, IDrawnCard, new()
    {
        var strip = CardStrip.Create<TCard>(Transform, CardHeight, spacing, HookAbove, "hanging-card");
        strip.OnStoreClicked = store;
        strip.OnCardCreated = card =>
        {
            var hook = Widgets.Picture(card.Transform, "Team/hook").Placed((card.RectTransform.Size.X - 64) / 2, -HookAbove);
            hook.CatchesPointers = false;
            hook.Transform.SetAsFirstSibling();
            card.RectTransform.Pivot = new Vector2(0.5f, 1 + HookPoint / CardHeight);
            if (card is not ItemStoreCardController) card.Button.Clicked.Add(() => pressed(card, strip.IndexOf(card)));
        };
        return strip;
    }

    public void ShowItems(int count, Action<ItemCardController, int> show) => Show(items, count, show);

    public void ShowKits(int count, Action<KitCardController, int> show) => Show(kits, count, show);

    private void Show<TCard>(CardStrip strip, int count, Action<TCard, int> show) where TCard : ItemCardController
    {
        foreach (var other in (ReadOnlySpan<CardStrip>)[items, kits]) other.Object.SetActive(other == strip);
        strip.Fill(count, show);
    }

    /// <summary>
    /// Scrolls to a card, and plays the entrance animation of all cards. Called when the row shows other cards than before.
    /// </summary>
    public void ScrollTo(int chosen)
    {
        Shown.JumpTo(Math.Max(0, chosen));
        if (World.Interface.Selected?.Transform.IsWithin(Transform) != false) FocusTarget?.Select(); // the selected card has moved or gone
        AudioManager.instance?.PlayFromCollection("hanger");
        Move("Show");
    }

    public void Refresh() => Shown.Refresh();

    private void Move(string trigger)
    {
        foreach (var card in Shown.GetComponentsInChildren<ItemCardController>()) card.Animate(trigger);
    }

    protected override void OnFrame()
    {
        var speed = Shown.Scroll.Velocity.X;
        if (MathF.Abs(speed) < SwingSpeed) speed = 0;
        if (MathF.Sign(speed) == MathF.Sign(lastSpeed)) return;
        lastSpeed = speed;
        if (speed == 0) return;
        AudioManager.instance?.PlayFromCollection("hanger");
        Move(speed > 0 ? "Swing" : "SwingBack");
    }
}
