using Orvane.Monetization;

namespace FumbleStar;

/// <summary>
/// Claims the rewards that the server gives only on request after an advert. The screen that asked for the advert can't do this, as it may
/// have been closed during the advert.
/// </summary>
internal sealed class AdvertClaim(AdManager adManager)
{
    private readonly ServerRequest request = new(adManager);

    private static User User => CurrentUser.Instance.user ?? new User();

    public void OnAdFinished(int adType)
    {
        var (gifts, packs) = (User.userFreeGifts, User.UserChests);
        switch ((AdType)adType)
        {
            case AdType.FreeGift:
                if (AdvertReward.NextFree is { RewardCash: 0, RewardCoins: 0 }) AnalyticsManager.Instance.FreePrizeChestClaimed();
                request.Send(DataManager.Instance.FreeGiftController_OnUserClaimedFreeGift, () => User.userFreeGifts != gifts);
                break;
            case AdType.DailyPack:
                request.Send(DataManager.Instance.StoreController_UserOpenedDailyPack,
                    static () => User.userDailyGift is not { FreePackAvailable: true });
                break;
            case AdType.SpeedUp when packs.Find(static pack => pack.UnlockStartedAt > 0) is { } asleep:
                request.Send(() => DataManager.Instance.ChestController_OnChestUnlockSpeedupRequest(asleep.Id),
                    () => User.UserChests != packs);
                break;
        }
    }
}
