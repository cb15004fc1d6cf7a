namespace FumbleStar;

/// <summary>Popup that celebrates an unlocked item: its padlock trembles, springs open and hops aside.</summary>
public sealed class UnlockEffectController : PopupView
{
    private Item item = null!;

    public override int Priority => 2;
    protected override string Drawing => "unlocked";
    protected override Control InitialFocus => Page.Button("great");

    public static void ShowUnlockPanel(Item item) => MenuPopupManager.instance!.Open<UnlockEffectController>(panel => panel.item = item);

    // --- Celebrations that the user missed because the game ended are shown at the next start ---

    private static int[] KeyOf(Item item) => [(int)Bundle.KindOf(item), item.Id];

    /// <summary>
    /// Saves that an item will be celebrated. If the game is closed during the purchase, the next start shows the celebration.
    /// </summary>
    public static void RememberCelebration(Item item)
    {
        if (!UnseenRewards.Unlocked.Has(KeyOf(item))) UnseenRewards.Unlocked.Add(KeyOf(item));
    }

    public static void ForgetCelebration(Item item) => UnseenRewards.Unlocked.Remove(KeyOf(item));

    public static void ShowMissed()
    {
        foreach (var key in UnseenRewards.Unlocked.TakeAll())
        {
            if (ChestController.GetItem(key[0], key[1]) is not { } item || User.Unlocked?.Has(item) != true) continue;
            RememberCelebration(item);
            ShowUnlockPanel(item);
        }
    }

    public override void OnCancel()
    {
        ForgetCelebration(item);
        base.OnCancel();
    }

    // --- Display ---

    protected override void Build()
    {
        Page.Button("great").Clicked.Add(OnCancel);
        Page["popup"].Object.GetOrAddAnimator("unlocked").SetTrigger("Show");
        PlaySound("UnlockEffectController.unlockSFX");
        LetConfettiFall();
        Page.Text("name").Text = item.NameWithKind().ToUpperInvariant();
        if (item is Player or Team or Level) Widgets.AddCard(Page["Thing"].Box, item);
        else Page.SetPicture("Thing", size => MenuPictures.Of(item, size));
    }

    private void LetConfettiFall()
    {
        const float begins = 0.42f, falls = 3; // seconds until the confetti starts to fall, and seconds of its fall
        var confetti = Page.Picture("confetti").RectTransform;
        var place = confetti.AnchoredPosition;
        confetti.AnchoredPosition = place + new Vector2(0, 1300);
        World.Tweens.MoveAnchored(confetti, place, falls).Ease(Curve.Out).After(begins).OnRealTime();
    }
}
