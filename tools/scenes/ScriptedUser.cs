namespace Tools;

/// <summary>
/// Base class of simulated users in the real menu. They press buttons, wait as if they read the screen, and open every pack.
/// </summary>
internal abstract class ScriptedUser : Component
{
    protected const float LookSeconds = 2; // seconds to look at a screen

    private const float ReadingSeconds = 4.5f; // seconds to read a popup

    protected static bool IsMenuReady =>
        CurrentUser.Instance is { loggedIn: true, user: not null }
        && WaitingPanelController.instance is { waiting: false }
        && !LoadingManager.Instance.loading;

    protected static string Balance => CurrentUser.Instance.user?.Currency is { } money ? $"{money.Cash} cash, {money.Coins} coins" : "-";

    /// <summary>Waits for the menu, skips the tutorial for newcomers, and closes all news.</summary>
    protected IEnumerator<Wait> EnterMenu()
    {
        yield return Wait.For(static () => IsMenuReady);
        if (CurrentUser.Instance.user!.NewUserStage < User.IntroductionDone)
            DataManager.Instance.UserNotificationManager_OnNewUserStageUpdated(User.IntroductionDone);
        yield return Wait.RealSeconds(LookSeconds);
        yield return Wait.For(StartRoutine(CloseNews()));
    }

    protected void Press<T>(string button) where T : Component => Press(World.FindComponent<T>(), button);

    protected static void Press(Component? on, string button) =>
        on?.GetComponentsInChildren<Button>().Find(found => found.Object.Name == button)?.OnPointerClick(new Pointer(0));

    /// <summary>Closes each popup after a while, claims the daily gift, and opens every pack, until nothing more appears.</summary>
    protected IEnumerator<Wait> CloseNews()
    {
        const int calm = 5;
        for (var quiet = 0; quiet < calm; quiet++)
        {
            if (ChestController.instance is { PanelShowing: true })
            {
                yield return Wait.For(StartRoutine(ContinueUnpacking()));
                quiet = -1;
            }
            else if (MenuPopupManager.instance?.TopPopup?.Object.GetComponent<PopupView>() is { } popup)
            {
                yield return Wait.RealSeconds(ReadingSeconds);
                if (!popup.Destroyed) popup.OnCancel();
                quiet = -1;
            }
            else if (World.FindComponent<DailyRewardController>() is { } calendar) // the calendar opens by itself on the second day
            {
                Press(calendar, "claim");
                yield return Wait.RealSeconds(LookSeconds);
                if (ChestController.instance is not { PanelShowing: true }) MiniMenuController.instance!.GoBack();
                quiet = -1;
            }
            yield return Wait.RealSeconds(0.3f);
        }
    }

    /// <summary>Makes the next step in opening a pack.</summary>
    protected IEnumerator<Wait> ContinueUnpacking()
    {
        World.Input.Push(InputEvent.Press(Key.Space));
        yield return Wait.NextFrame;
        World.Input.Push(InputEvent.Release(Key.Space));
        yield return Wait.RealSeconds(0.5f);
    }
}
