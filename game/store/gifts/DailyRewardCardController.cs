using Orvane.Audio;

namespace FumbleStar;

/// <summary>Card for the gift of one day, which is claimed, ready to be claimed, or still locked.</summary>
public sealed class DailyRewardCardController : Component
{
    private const float ChosenSize = 1.09f;

    private DrawnPart day = null!;
    private Animator animator = null!;

    internal static DailyRewardCardController AddTo(DrawnPart day) =>
        day.Object.AddComponent<DailyRewardCardController>(card =>
            (card.day, card.animator) = (day, day.Object.GetOrAddAnimator("day-card")));

    public void Draw(DailyGift gift, bool claimed, bool claimNow, bool justClaimed)
    {
        day.Picture("face").Sprite = Widgets.Sprite(claimNow ? "Store/store-card-chosen" : "Store/store-card");
        day.Text("day").ColorOnCard(claimNow);
        day.Text("words").ColorOnCard(claimNow);
        if (!claimNow) day.Text("words").Color = Palette.Gold;
        day.Box.LocalScale = new Vector3(claimNow ? ChosenSize : 1);
        day.Text("day").Text = claimed ? "CLAIMED" : $"DAY {gift.Level}";
        day.Show("shade", claimed);
        animator.SetTrigger(justClaimed ? "Claim" : claimed ? "Claimed" : claimNow ? "Pulse" : "Normal");
        if (justClaimed) AudioManager.instance?.PlayFromCollection("stamp");
        DrawReward(gift);
    }

    private void DrawReward(DailyGift gift)
    {
        if (day["thing"].ShowGift(day.Text("words"), gift.RewardCash, gift.RewardCoins, gift.RewardChestId)) return;
        day["thing"].ShowItem(ItemCollection.Instance.Jerseys[gift.Level % ItemCollection.Instance.Jerseys.Length]);
        day.Text("words").Text = gift.RewardRandomGearQuantity > 1 ? $"MYSTERY ITEM X{gift.RewardRandomGearQuantity}" : "MYSTERY ITEM";
    }
}
