namespace Orvane.Monetization;

/// <summary>Tells what becomes of adverts. Those with a kind carry a <see cref="AdType"/>.</summary>
public sealed class AdManager : Singleton<AdManager>
{
    // Adverts that the game shows between two matches.
    public readonly Listeners OnMidrollAdRequested = new(), OnMidrollAdCompleted = new(), OnMidrollAdFailed = new();
    public readonly Listeners<int> OnMidRollAdSkipped = new();

    /// <summary>One of them covers the screen.</summary>
    public bool DisplayingMidrollAd { get; private set; }

    /// <summary>Asks for one; false when there is nobody to show any.</summary>
    public bool RequestMidrollAd(int placement) => false;

    // Adverts that the player watches for a reward.
    public readonly Listeners<int> OnRewardAdRequested = new(), OnRewardAdCompleted = new(), OnRewardAdFailed = new();

    /// <summary>There is one to watch.</summary>
    public bool RewardAdAvailable => false;

    /// <summary>Shows one; false when there is nobody to show any.</summary>
    /// <param name="adType">What it is watched for.</param>
    public bool RequestRewardAd(int adType) => false;
}
