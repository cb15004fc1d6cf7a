namespace FumbleStar;

/// <summary>Icon and text for the reward of an advert, shown beside its progress bar.</summary>
/// <param name="Picture">Name of the icon's sprite.</param>
internal sealed record AdvertReward(string Picture, string Words)
{
    public static AdvertReward Of(AdType kind, int cash, int coins) => kind switch
    {
        _ when cash > 0 => new("icon-cash", $"+{cash}"),
        _ when coins > 0 => new("icon-coin", $"+{coins}"),
        AdType.FreeGift when NextFree is { } gift && gift.RewardCash + gift.RewardCoins > 0 =>
            Of(AdType.None, gift.RewardCash, gift.RewardCoins),
        AdType.FreeItem => new("Store/icon-cards", "+1"),
        AdType.SpeedUp => new("icon-stopwatch", ""),
        _ => new("Store/Rookie", "+1"),
    };

    /// <summary>The next free gift of today; null when all have been claimed.</summary>
    internal static FreeGift? NextFree
    {
        get
        {
            var next = (CurrentUser.Instance.user?.userFreeGifts?.FreeGiftLevel ?? 0) + 1;
            return Array.Find(ItemCollection.Instance.FreeGifts, gift => gift.FreeGiftLevel == next);
        }
    }
}
