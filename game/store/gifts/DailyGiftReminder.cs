namespace FumbleStar;

/// <summary>Opens the screen with the daily gifts when one is due, at most once in twelve hours of play.</summary>
public sealed class DailyGiftReminder : Component
{
    private const float Pause = 12 * 3600; // seconds

    private bool isQueued;

    protected override void OnWake()
    {
        _ = StoreCountdowns.Instance; // starts its countdowns with the first menu
        Subscribe(CurrentUser.OnUserChanged, Remind);
        Subscribe(DataManager.OnUserDailyGiftUpdated, Remind);
    }

    protected override void OnStart() => Remind();

    private void Remind()
    {
        if (isQueued || !IsDue) return;
        isQueued = true;
        UserNotificationManager.instance?.RunWhenIdle(Show);
    }

    private bool IsDue => CurrentUser.Instance.user is { NewUserStage: >= User.IntroductionDone, userDailyGift.RemainingTime: 0 } && ItemCollection.Instance.DailyGifts.Length > 0
        && FeatureUnlockController.instance?.IsOpen(Feature.DailyReward) != false
        && LocalStore.Preferences.GetFloat(FS2Settings.DAILY_REWARDS_SHOWN, -1) is var last && (last < 0 || Clock.RealTime - last >= Pause);

    private void Show()
    {
        isQueued = false;
        // If the user is on another screen, the gift can still be found on the home view.
        if (!IsDue || MiniMenuController.instance is not { showingMenuAlias: MiniMenuController.Home }) return;
        LocalStore.Preferences.SetFloat(FS2Settings.DAILY_REWARDS_SHOWN, (float)Clock.RealTime);
        MiniMenuController.instance.Open<DailyRewardController>();
    }
}
