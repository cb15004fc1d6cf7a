namespace FumbleStar;

/// <summary>
/// Opens the screen with the daily gifts if one is due while the user is at the home view. Opens it again after twelve hours at the
/// earliest, or after a restart of the game.
/// </summary>
public sealed class DailyGiftReminder : Component
{
    private const double Pause = 12 * 3600; // seconds between two openings of the screen

    private bool isQueued;

    protected override void OnWake()
    {
        _ = StoreCountdowns.Instance; // creates the countdowns when the first menu opens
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

    private bool IsDue =>
        CurrentUser.Instance.user is { NewUserStage: >= User.IntroductionDone, userDailyGift.RemainingTime: 0 }
        && ItemCollection.Instance.DailyGifts.Length > 0
        && FeatureUnlockController.instance?.IsOpen(Feature.DailyReward) != false
        && Now - LocalStore.Preferences.GetFloat(FS2Settings.DAILY_REWARDS_SHOWN, -1) >= Pause;

    /// <summary>Unix time. Unlike <see cref="Clock.RealTime"/>, it also advances while the computer is asleep.</summary>
    private double Now => Clock.Now.ToUnixTimeSeconds();

    private void Show()
    {
        isQueued = false;
        // Opens nothing if the user isn't at the home view. A button there leads to the gift.
        if (!IsDue || MiniMenuController.instance is not { showingMenuAlias: MiniMenuController.Home }) return;
        LocalStore.Preferences.SetFloat(FS2Settings.DAILY_REWARDS_SHOWN, (float)Now);
        MiniMenuController.instance.Open<DailyRewardController>();
    }
}
