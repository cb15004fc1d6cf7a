namespace FumbleStar;

/// <summary>
/// Introduces the menu to new users after their first match, one hint at a time: first pack, team, league. The progress is saved, so that
/// the hints continue after a restart.
/// </summary>
public sealed class HomeHints : Component
{
    private const float HintDelay = 1.2f, HopPause = 0.9f; // seconds before each hint; seconds between two hops of its button
    private const float RetryDelay = 3; // seconds, in addition to HintDelay, until a failed request for the first pack is repeated
    private const int FirstMatches = 2; // after more league matches than this, news no longer waits until all hints were shown

    /// <summary>Button that leads to the packs. The first hint asks the user to press it.</summary>
    public Transform Packs = null!;

    /// <summary>The user's team on the page. All hints but the first appear as speech bubbles above it.</summary>
    public Transform Team = null!;

    /// <summary>
    /// Hints after the one about the team page: key of the text, the button that it explains, and a number that the text contains.
    /// </summary>
    public (string Key, Transform Thing, Func<User, int> Number)[] Hints = [];

    private Routine? hintRoutine;

    /// <summary>Continues the hints when the user returns from another screen.</summary>
    protected override void OnEnable() => RestartRoutine(ref hintRoutine, RunHints());

    private IEnumerator<Wait> RunHints()
    {
        yield return Wait.For(static () =>
            CurrentUser.Instance.user is { NewUserStage: >= User.FirstMatchBegun } && MiniMenuController.IsUncoveredBehindBall);
        while (CurrentUser.Instance.user is { NewUserStage: < User.IntroductionDone } user)
        {
            if (user.NewUserStage >= User.PacksExplained && HasPlayedOn(user))
            {
                yield return Wait.For(StartRoutine(ShowRemainingHints(user)));
                yield break;
            }
            // The first pack is requested at once, so that its screen catches further presses on the button that has led to the menu.
            // Otherwise they would turn the page.
            if (user.NewUserStage != User.FirstMatchBegun)
            {
                yield return Wait.RealSeconds(HintDelay);
                yield return Wait.For(static () => UserNotificationManager.IsMenuSettled);
            }
            var stage = user.NewUserStage;
            if (stage == User.FirstMatchBegun) yield return Wait.For(StartRoutine(RequestFirstPack()));
            ChestController.instance?.ShowFoundItems(); // shows newly won players first, as a later hint leads to them
            yield return Wait.For(static () => MiniMenuController.IsUncovered); // if the user leaves now, this hint starts again later
            yield return Wait.For(StartRoutine(ShowHint(stage, user)));
            if (stage + 1 == User.IntroductionDone) FeatureUnlockController.instance?.ToggleButtons(true);
            SaveStage(stage + 1);
        }
    }

    /// <summary>
    /// True if the user has played on instead of following the hints: several league matches, or enough matches of any kind for the next
    /// level.
    /// </summary>
    internal static bool HasPlayedOn(User user) =>
        user.Stats is { } stats && (stats.LeagueGames > FirstMatches || stats.XP >= stats.NextLevelXP);

    /// <summary>
    /// Shows the remaining hints to users who have played on instead of following them. Saves the introduction as done before the first
    /// hint, because news and rewards are held back during the introduction.
    /// </summary>
    private IEnumerator<Wait> ShowRemainingHints(User user)
    {
        var stage = user.NewUserStage;
        SaveStage(User.IntroductionDone);
        for (; stage < User.IntroductionDone; stage++)
        {
            yield return Wait.RealSeconds(HintDelay);
            yield return Wait.For(StartRoutine(ShowHint(stage, user)));
        }
    }

    /// <summary>Requests the first pack until there is an answer. The server gives the pack only once, but repeats the answer.</summary>
    internal static IEnumerator<Wait> RequestFirstPack()
    {
        while (true)
        {
            DataManager.Instance.ClaimStarterPack();
            var question = World.Current.Web.LatestPost;
            yield return Wait.For(() => question is null or { Done: true });
            yield return Wait.RealSeconds(HintDelay);
            if (question is not { Error: not null } and not { Text: AuthenticationResult.Needed }) yield break;
            yield return Wait.RealSeconds(RetryDelay);
        }
    }

    private IEnumerator<Wait> ShowHint(int stage, User user)
    {
        if (!ToggleSettings.IsOn(ToggleSettings.Hints)) yield break;
        switch (stage)
        {
            case User.FirstPackOpened:
                SaveStage(User.PacksExplained); // saved now, because the press on the button leaves this page and stops the hints
                PromptButtonController.At(Packs, above: ((RectTransform)Packs).Size.Y / 2 + 44).ShowTapPrompt("first-pack");
                yield return Wait.For(() => World.FindComponent<TapPrompt>() is null);
                break;
            case User.PacksExplained:
                if (World.FindComponent<PageButtons>() is { } pages)
                    yield return Wait.For(StartRoutine(SpeakHint(pages.LeadingTo(MenuPage.Team), "new-player")));
                break;
            case User.TeamExplained:
                foreach (var (key, thing, number) in Hints) yield return Wait.For(StartRoutine(SpeakHint(thing, key, number(user))));
                break;
        }
    }

    /// <summary>Shows a hint in a speech bubble of the team, while the button that it explains hops.</summary>
    private IEnumerator<Wait> SpeakHint(Transform thing, string key, int number = 0)
    {
        // Waits until no news is shown, because its banners appear at the same place as the bubble.
        yield return Wait.For(static () => MiniMenuController.IsUncovered && UserNotificationManager.instance is not { HasNews: true });
        var bubble = PromptButtonController.At(Team, above: ((RectTransform)Team).Size.Y / 2 - 20).ShowPrompt(key, number);
        while (bubble.OrNull() is not null)
        {
            thing.Object.GetOrAddAnimator("button").SetTrigger("Hop");
            yield return Wait.RealSeconds(HopPause);
        }
    }

    /// <summary>Saves how far the introduction has come. A press may already have saved a later stage, which is kept.</summary>
    internal static void SaveStage(int stage)
    {
        if (CurrentUser.Instance.user is { } user && user.NewUserStage < stage)
            DataManager.Instance.UserNotificationManager_OnNewUserStageUpdated(user.NewUserStage = stage);
    }
}

/// <summary>
/// Ends the introduction for new users who have played on, and stay on other pages than the one with the hints. Otherwise they would get no
/// news, and their level would never rise.
/// </summary>
internal sealed class IntroductionEnd : Component
{
    protected override void OnStart() => StartRoutine(EndWhenDue());

    private IEnumerator<Wait> EndWhenDue()
    {
        yield return Wait.For(IsDue);
        if (CurrentUser.Instance.user is { NewUserStage: User.FirstMatchBegun })
            yield return Wait.For(StartRoutine(HomeHints.RequestFirstPack()));
        HomeHints.SaveStage(User.IntroductionDone);
    }

    private bool IsDue() =>
        CurrentUser.Instance.user is { NewUserStage: >= User.FirstMatchBegun and < User.IntroductionDone } user
        && HomeHints.HasPlayedOn(user) && UserNotificationManager.IsMenuSettled && World.FindComponent<HomeHints>() is null;
}
