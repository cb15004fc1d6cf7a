namespace FumbleStar;

/// <summary>
/// Card for a match of a championship: its stadium, with the prizes below. The next match is enlarged and can be pressed.
/// </summary>
public sealed class ConferenceStage : InterfaceComponent
{
    private const float Width = 300, LevelHeight = 300, ItemSize = 160, Gap = 8, AmountSize = 44;

    public Level? level;
    public Bundle? bundle;
    public int index;

    private RectTransform bundleItems = null!;
    private Animator card = null!;

    /// <summary>Hand that taps on the card as a hint to press it; null without a hint.</summary>
    public Animator? hand;

    public Button Button { get; private set; } = null!;

    public static ConferenceStage Create(Transform parent, int index, Level? level, Bundle? bundle) =>
        Widgets.Box(parent, $"stage-{index + 1}").Object.AddComponent<ConferenceStage>(stage =>
            (stage.index, stage.level, stage.bundle) = (index, level, bundle));

    protected override void OnWake()
    {
        RectTransform.SetSize(new Vector2(Width, LevelHeight + ItemSize));
        card = Object.GetOrAddAnimator("conference");
        Widgets.PointerCatcher(Transform);
        Button = Widgets.AddControl<Button>(Object, static _ => { });
        if (level is not null) AddCard(level);
        bundleItems = Widgets.Layer(Transform, "Bundle").Sized(Width, ItemSize).Placed(0, LevelHeight).RectTransform;
        DrawBundleItems();
        Button.Interactable = false;
    }

    /// <summary>Adds the stadium's card, with a ring around it while the stage is selected or below the mouse.</summary>
    private void AddCard(Level stadium)
    {
        var place = Widgets.Layer(Transform, "Level").Sized(Width, LevelHeight).Placed(0, 0).RectTransform;
        var frame = Widgets.Box(place, "Frame");
        var card = Widgets.AddCard(place, stadium).RectTransform;
        frame.Sized(card.Size.X * card.LocalScale.X, card.Size.Y * card.LocalScale.Y).Pinned(Anchors.Center);
        Button.Looks.Add(Widgets.RingLook(DrawnButtons.Ring(frame, ground: null).Object));
    }

    public void DrawBundleItems()
    {
        if (bundle is null) return;
        new DrawnPart(bundleItems).Clear();
        var left = (Width - bundle.BundleItems.Length * (ItemSize + Gap) + Gap) / 2;
        for (var i = 0; i < bundle.BundleItems.Length; i++)
        {
            var place = Widgets.Layer(bundleItems, $"item-{i + 1}")
                .Sized(ItemSize, ItemSize).Placed(left + i * (ItemSize + Gap), 0).Transform;
            var (icon, text) = (Widgets.Layer(place, "Icon").RectTransform, Widgets.Caption(place, "", AmountSize).FillingParent());
            text.TextStyle = TextStyles.Outlined(AmountSize, Palette.Ink);
            (text.Horizontal, text.Vertical) = (HorizontalAlignment.Center, VerticalAlignment.Bottom);
            BundleItemUI.Init(new DrawnPart(icon), bundle.BundleItems[i], text);
        }
    }

    /// <summary>Marks the card as the stage to play now.</summary>
    public void Grow()
    {
        card.SetTrigger("Grow");
        SetHandAnimator();
        Button.Interactable = true;
        bundleItems.Object.SetActive(level is not null);
    }

    public void Shrink()
    {
        card.SetTrigger("Shrink");
        Button.Interactable = false;
    }

    public void SetHandAnimator() => hand?.SetTrigger("Tap");
}
