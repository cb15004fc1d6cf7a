using Orvane.Monetization;

namespace Orvane.Data;

/// <summary>Tells the back-end what becomes of adverts.</summary>
public sealed partial class DataManager
{
    private AdType adTypeInProgress = AdType.None;

    public static event Action<AdType>? OnAdStart, OnAdEnd, OnAdFailed, OnAdSkipped;

    private void HearAdverts(AdManager ads)
    {
        Hear(ads.OnMidrollAdRequested, AdManager_OnForcedAdStart);
        Hear(ads.OnMidrollAdFailed, AdManager_OnForcedAdFailed);
        Hear(ads.OnMidRollAdSkipped, AdManager_OnForcedAdSkipped);
        Hear(ads.OnMidrollAdCompleted, AdManager_OnMidrollAdCompleted);
        Hear(ads.OnRewardAdRequested, AdManager_OnRewardAdStart);
        Hear(ads.OnRewardAdFailed, AdManager_OnRewardAdFailed);
        Hear(ads.OnRewardAdCompleted, AdManager_OnRewardAdCompleted);
    }

    private void AdManager_OnForcedAdStart() => Begin(AdType.Forced);
    private void AdManager_OnRewardAdStart(int adType) => Begin((AdType)adType);

    // A finished advert is the one that began, whatever the service calls it.
    private void AdManager_OnMidrollAdCompleted() => Finish(OnAdEnd, adTypeInProgress);
    private void AdManager_OnRewardAdCompleted(int adType) => Finish(OnAdEnd, adTypeInProgress);

    private void AdManager_OnForcedAdFailed() => Finish(OnAdFailed, adTypeInProgress);
    private void AdManager_OnRewardAdFailed(int adType) => Finish(OnAdFailed, (AdType)adType);
    private void AdManager_OnForcedAdSkipped(int adType) => Finish(OnAdSkipped, (AdType)adType);

    private void Begin(AdType adType)
    {
        adTypeInProgress = adType;
        OnAdStart?.Invoke(adType);
    }

    /// <summary>Until somebody has heard of its end, an advert counts as being shown.</summary>
    private void Finish(Action<AdType>? outcome, AdType adType)
    {
        if (outcome is null) return;
        outcome(adType);
        adTypeInProgress = AdType.None;
    }
}
