namespace FumbleStar;

/// <summary>
/// When there will be new gifts and deals. The server tells it in seconds, which count from their arrival on, and is asked again when that
/// moment has come.
/// </summary>
public sealed class GiftClock : Singleton<GiftClock>
{
    private const float AskAgain = 10; // seconds

    /// <summary>A moment, and who tells the next one.</summary>
    public sealed class Moment(Func<int?> told, Action ask)
    {
        private double at = double.NaN, asked = double.NegativeInfinity;

        private static double Now => World.Current.Clock.RealTime;

        /// <summary>Nothing when it has come, or nobody knows it.</summary>
        public TimeSpan Left => at > Now ? TimeSpan.FromSeconds(at - Now) : TimeSpan.Zero;

        internal void Hear() => at = told() is > 0 and var seconds ? Now + seconds : double.NaN;

        internal void Frame()
        {
            if (!(Now >= at) || Now < asked + AskAgain) return;
            asked = Now;
            ask();
        }
    }

    public readonly Moment DailyGift = new(static () => CurrentUser.Instance.user?.userDailyGift?.RemainingTime, Refresh);
    public readonly Moment FreeGifts = new(static () => CurrentUser.Instance.user?.userFreeGifts?.RemainingTime, Refresh);
    public readonly Moment Deals = new(static () => ItemCollection.Instance.DailyDeals.FirstOrDefault()?.RemainingTime, static () => DataManager.Instance.StoreController_RequestDailyDeals());

    private static void Refresh() => DataManager.Instance.DailyGiftController_OnUserOpenedDailyGiftBox(-1);

    protected override void OnCreated()
    {
        CurrentUser.OnUserChanged += HearAll;
        DataManager.OnUserDailyGiftUpdated += DailyGift.Hear;
        DataManager.OnUserFreeGiftsUpdated += FreeGifts.Hear;
        DataManager.OnDailyDealsUpdated += Deals.Hear;
        HearAll(null);
    }

    protected override void OnDestroy()
    {
        CurrentUser.OnUserChanged -= HearAll;
        DataManager.OnUserDailyGiftUpdated -= DailyGift.Hear;
        DataManager.OnUserFreeGiftsUpdated -= FreeGifts.Hear;
        DataManager.OnDailyDealsUpdated -= Deals.Hear;
    }

    private void HearAll(User? user)
    {
        foreach (var moment in (ReadOnlySpan<Moment>)[DailyGift, FreeGifts, Deals]) moment.Hear();
    }

    protected override void OnFrame()
    {
        if (!CurrentUser.Instance.loggedIn) return;
        foreach (var moment in (ReadOnlySpan<Moment>)[DailyGift, FreeGifts, Deals]) moment.Frame();
    }
}
