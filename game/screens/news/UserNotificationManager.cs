namespace FumbleStar;

/// <summary>
/// Shows the server's news, and popups that open by themselves. Those that would interrupt the user wait until the menu is idle, and open
/// one after another:
/// <c>UserNotificationManager.instance?.RunWhenIdle(() => MenuPopupManager.instance!.Open&lt;RatingPopup&gt;())</c>.
/// </summary>
public sealed class UserNotificationManager : Component
{
    private const float Pause = 0.4f; // real seconds between two popups

    /// <summary>Null in scenes that show no news.</summary>
    public static UserNotificationManager? instance { get => field.OrNull(); private set; }

    /// <summary>The main menu, to which purchases are reported.</summary>
    public MainMenuController? mainMenuController;

    /// <summary>Returns how each kind of news is shown.</summary>
    internal Func<NewsType, Announcement> Announcements = static _ => Announcement.Nothing;

    /// <summary>Ids of news whose acknowledgement has been sent already.</summary>
    public List<int> acknowledgedNotificationIds = [];

    private readonly Queue<Action> waiting = new();
    private readonly HashSet<int> knownIds = []; // ids of all news that has been shown or queued, so that none is shown twice
    private UserNotification? current;
    private Routine? showing;
    private MenuBanners? banners;

    protected override void OnWake()
    {
        instance = this;
        DataManager.acknowledgedNotificationIds = acknowledgedNotificationIds;
        Subscribe(DataManager.OnUserNotificationsUpdated, DisplayQueuedNotifications);
        Subscribe(CurrentUser.OnUserChanged, HandleNews);
    }

    protected override void OnStart() => DisplayQueuedNotifications();

    protected override void OnDestroy()
    {
        if (DataManager.acknowledgedNotificationIds == acknowledgedNotificationIds) DataManager.acknowledgedNotificationIds = null;
    }

    /// <summary>Shows or queues the user's unread news.</summary>
    public void DisplayQueuedNotifications()
    {
        if (CurrentUser.Instance.user is { } user) HandleNews(user);
    }

    private void HandleNews(User user)
    {
        foreach (var news in user.Notifications.ToArray())
        {
            if (news.Processed || !knownIds.Add(news.Id)) continue;
            var announcement = Announcements(news.Type);
            if (announcement.Waits) RunWhenIdle(() => Begin(announcement, news));
            else Begin(announcement, news);
        }
    }

    private void Begin(Announcement announcement, UserNotification news)
    {
        if (announcement.Waits) current = news;
        announcement.Show(news);
        if (!announcement.IsAcknowledgedLater) AcknowledgeNotification(news.Id);
    }

    /// <summary>Runs an action as soon as the menu is idle. The next action waits until all popups of this one are closed.</summary>
    public void RunWhenIdle(Action show)
    {
        waiting.Enqueue(show);
        StartUnlessRunning(ref showing, ShowWaiting());
    }

    private IEnumerator<Wait> ShowWaiting()
    {
        while (waiting.Count > 0)
        {
            yield return Wait.For(() => current is null or { Processed: true } && IsMenuIdle());
            waiting.Dequeue()();
            ShownCount++;
            yield return Wait.RealSeconds(Pause);
        }
    }

    /// <summary>True while actions passed to <see cref="RunWhenIdle"/> wait, and for a moment after the last one has started.</summary>
    private bool IsShowing => showing is { Done: false };

    /// <summary>True if another popup follows as soon as the current one has closed.</summary>
    internal bool HasNextPopup =>
        IsShowing && current is null or { Processed: true }
        && IsIntroductionDone && !IsOtherNewsShown && !LoadingManager.Instance.loading;

    /// <summary>True if the user has finished the introduction to the game, and nothing else happens in the menu.</summary>
    public static bool IsMenuIdle() => IsIntroductionDone && IsMenuSettled;

    private static bool IsIntroductionDone => CurrentUser.Instance.user is { NewUserStage: >= User.IntroductionDone };

    /// <summary>
    /// True if all changes of the last match have been shown, nothing covers the menu, no press is still taking effect, and the user isn't
    /// typing. Otherwise, a popup would take the rest of the text as presses of its buttons.
    /// </summary>
    internal static bool IsMenuSettled =>
        MiniMenuController.IsUncovered
        && (World.Current.Interface.SecondsSincePress > EventSystem.PressEffectTime
            || MenuPopupManager.instance is { HasOutlastedPresses: true })
        && !World.Current.Input.IsTyping
        && !IsOtherNewsShown;

    private static bool IsOtherNewsShown =>
        MiniMenuController.instance?.TopScreen is { IsShowingResults: true } or { IsBusy: true }
        || MiniMenuController.instance is { ShowingChanges: { Done: false } };

    /// <summary>Number of actions that <see cref="RunWhenIdle"/> has run.</summary>
    internal int ShownCount { get; private set; }

    /// <summary>True if the menu is idle and nothing waits to open.</summary>
    internal bool IsIdle => !IsShowing && IsMenuIdle();

    /// <summary>True if news or a popup waits for the menu to be idle, or if a banner is shown. False during the introduction.</summary>
    internal bool HasNews => IsIntroductionDone && (IsShowing || !Banners.AllSeen);

    /// <summary>The banners at the top of the menu.</summary>
    internal MenuBanners Banners => banners ??= MenuBanners.Create();

    /// <summary>Tells the server that the news on display has been seen.</summary>
    public void AcknowledgeCurrentNotification()
    {
        if (current is { Id: > 0 } news) AcknowledgeNotification(news.Id);
        current = null;
    }

    /// <summary>Tells the server that the user has seen a piece of news. Does nothing if that was reported before.</summary>
    public void AcknowledgeNotification(int id)
    {
        if (CurrentUser.Instance.user?.Notifications.Find(news => news.Id == id) is { } news)
        {
            if (news.Processed) return;
            news.Processed = true;
        }
        if (current?.Id == id) current = null;
        DataManager.Instance.UserNotificationManager_OnNotificationAcknowledged(id);
    }
}
