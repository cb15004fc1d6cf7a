using Orvane.UI;

namespace FumbleStar;

/// <summary>
/// Checks the news that the menu shows by itself. None may come twice, wait for ever, or count as read before it was shown.
/// </summary>
public sealed class NewsComparison : ServerComparison
{
    private const int Patience = 3; // visits to the home screen at which no news is shown, although some waits

    /// <summary>News that is shown as text. Of other news, the user sees money or a pack.</summary>
    private static readonly NewsType[] textTypes = [NewsType.FriendChallenged, NewsType.AchievementReached, NewsType.LeagueResult, NewsType.LeaguePromotion];

    /// <param name="Day">The day on which it was first shown. It may stay on the screen for days.</param>
    /// <param name="Season">
    /// End of the league's season. After a long absence, two seasons may bring the same news one after another.
    /// </param>
    private sealed record ShownNews(int User, DateTime Day, long Season, string Words);

    private readonly HashSet<ShownNews> closedNews = [];            // all that was shown; reminders and invitations may come again on another day
    private readonly HashSet<string> promotions = [];               // texts of promotions, which come again in each session until they are over
    private readonly Dictionary<int, int> waits = [];               // visits to the home screen since each news arrived, and since any was shown
    private readonly Dictionary<int, UserNotification> unread = []; // texts of this session that arrived since any news was shown
    private readonly HashSet<int> read = [];                        // ids of news that had arrived when it was shown
    private Dictionary<SceneObject, ShownNews> visibleNews = [];    // news on the screen, as last seen
    private UserNotificationManager? menu;                          // shows the news; another scene has another one, and ends it
    private int shownCount, receiver;
    private bool signedIn; // in this session
    private DateTimeOffset lastLook;

    protected override void OnBegin()
    {
        signedIn = false;
        unread.Clear();
        read.Clear();
        closedNews.RemoveWhere(news => promotions.Contains(news.Words));
    }

    public override void OnTick()
    {
        if (!ReferenceEquals(menu, UserNotificationManager.instance)) (menu, visibleNews, shownCount) = (UserNotificationManager.instance, [], 0);
        if (World.Clock.Now < lastLook) closedNews.Clear(); // The clock was set back, so the same news may come again.
        lastLook = World.Clock.Now;
        if (menu is null) return;
        if (!signedIn && CurrentUser.Instance.user is { } user) SignIn(user);
        Receive();
        var before = visibleNews;
        visibleNews = NewsPanels().ToDictionary(static teller => teller, teller => ReadPanel(teller, before.GetValueOrDefault(teller)));
        promotions.UnionWith(visibleNews.Where(static news => news.Key.GetComponent<BundleOfferViewController>() is not null).Select(static news => news.Value.Words));
        foreach (var (teller, news) in before)
            if (!visibleNews.ContainsKey(teller)) RecordClosed(news);
        var begun = visibleNews.Keys.Count(teller => !before.ContainsKey(teller));
        foreach (var news in unread.Keys.Order().Take(begun).ToArray())
        {
            read.Add(news);
            unread.Remove(news);
        }
    }

    private void Receive()
    {
        if (CurrentUser.Instance.user is not { } user) return;
        if (user.Id != receiver) unread.Clear(); // the user has started again as another one
        receiver = user.Id;
        foreach (var news in user.Notifications)
            if (textTypes.Contains(news.Type) && !read.Contains(news.Id)) unread.TryAdd(news.Id, news);
    }

    /// <summary>
    /// Called once per session. If the server hasn't heard that news was read or a level celebrated, all of it may come again.
    /// </summary>
    private void SignIn(User user)
    {
        signedIn = true;
        if (Office.Find(user.Id) is { } file && (PendingNews(file).Any() || LevelUp.Of(file.Stats!, ItemCollection.Instance.XPs) is not null)) closedNews.Clear();
    }

    private static IEnumerable<UserNotification> PendingNews(User file) => file.Notifications.Where(static news => Announcements.Of(news.Type) != Announcement.Elsewhere);

    /// <summary>Banners, and popups that have opened by themselves.</summary>
    private IEnumerable<SceneObject> NewsPanels()
    {
        var (popups, comesByItself) = (MenuPopupManager.instance!, menu!.Shown > shownCount);
        shownCount = menu.Shown;
        return popups.popupPanels.Select(static popup => popup.panelController).Where(static popup => popup is { Destroyed: false, IsClosing: false })
            .Where(popup => visibleNews.ContainsKey(popup.Object) || comesByItself && popup == popups.TopPopup).Select(static popup => popup.Object)
            .Concat(menu.Banners.GetComponentsInChildren<UIController>().Select(static banner => banner.Object));
    }

    private ShownNews ReadPanel(SceneObject teller, ShownNews? before)
    {
        var user = CurrentUser.Instance.user;
        var words = ScreenTexts.Normalize(string.Join(' ', teller.GetComponentsInChildren<Label>().Select(static label => label.Text).Distinct()));
        return before is null ? new ShownNews(user?.Id ?? 0, TimedChanges.LatestDayStart(World.Clock.Now), League.Of(user)?.EndTime ?? 0, words) : before with { Words = words };
    }

    private void RecordClosed(ShownNews news)
    {
        waits.Clear(); // the others get their turn after it
        if (!closedNews.Add(news)) Report($"he is told twice: {news.Words}");
    }

    public override void OnHomeScreen()
    {
        if (CurrentUser.Instance.user is not { NewUserStage: >= User.KnowsTheGame } user || Office.Find(user.Id) is not { } file) return;
        foreach (var news in PendingNews(file))
            if ((waits[news.Id] = waits.GetValueOrDefault(news.Id) + 1) == Patience) Report($"nobody tells him of {news.Type} {news.Data}");
        foreach (var news in unread.Values.Where(news => !file.Notifications.Exists(kept => kept.Id == news.Id || IsNewerInvitation(kept, news))))
            if (read.Add(news.Id)) Report($"{news.Type} {news.Data} counts as read, and nobody has told him");
    }

    /// <summary>True for an invitation that has replaced an earlier one, as only the last coach who asks waits for an answer.</summary>
    private static bool IsNewerInvitation(UserNotification news, UserNotification before) => (news.Type, before.Type) == (NewsType.FriendChallenged, NewsType.FriendChallenged);
}
