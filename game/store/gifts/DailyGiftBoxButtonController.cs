namespace FumbleStar;

/// <summary>Button for a gift box. The user may open only one of several boxes; the others then show their contents.</summary>
public sealed class DailyGiftBoxButtonController : Component
{
    private DrawnPart box = null!, amount = null!;
    private Animator animator = null!;

    public readonly Listeners Pressed = new();

    /// <summary>Raised when the pointer or focus reaches the box.</summary>
    public readonly Listeners Reached = new();

    /// <param name="amount">Plate below the box, for an amount of money.</param>
    internal static DailyGiftBoxButtonController AddTo(DrawnPart box, DrawnPart amount)
    {
        foreach (var picture in (ReadOnlySpan<string>)["Closed", "Opened"]) box.Picture(picture).CatchesPointers = true;
        amount.Object.SetActive(false);
        return box.Object.AddComponent<DailyGiftBoxButtonController>(made =>
        {
            (made.box, made.amount, made.animator) = (box, amount, box.Object.GetOrAddAnimator("daily-box"));
            Widgets.AddControl<Button>(box.Object, button =>
            {
                button.Clicked.Add(made.Pressed.Invoke);
                button.Looks.Add(new HighlightCallback(made.Reached.Invoke));
            });
        });
    }

    public void SetPadlock(bool active) => box.Show("padlock", active);

    public void SetRewards(DailyGift gift)
    {
        var (money, coins) = gift.RewardCash > 0 ? (gift.RewardCash, false) : (gift.RewardCoins, true);
        var pack = ItemCollection.Instance.Chests.ById(gift.RewardChestId);
        box.Picture("Prize").Sprite = pack is not null ? pack.GetPicture()
            : money > 0 ? RewardCardController.PileOf(money, coins)
            : Widgets.Sprite("icon-jersey");
        amount.Object.SetActive(pack is null && money > 0);
        if (money > 0) PriceRow.Write(amount, $"+{money}", coins ? "icon-coin" : "icon-cash");
    }

    public void OpenBox() => animator.SetTrigger("Open");
    public void Reveal() => animator.SetTrigger("Reveal");

    /// <summary>Shakes the box, because no gift is due yet.</summary>
    public void Shake() => animator.SetTrigger("Knock");
}
