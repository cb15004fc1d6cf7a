using Orvane.UI;

namespace Tools;

/// <summary>
/// Checks the news that the menu shows by itself. Each must be shown once, within a few visits to the home screen, and before it counts as
/// read. Only banners that the user leaves for another screen appear again.
/// </summary>
public sealed class NewsComparison : ServerComparison
{
    private const int Patience = 3; // unread news is reported as a fault after this many visits to the home screen without any news

    /// <summary>
    /// Kinds of news that are always shown as text. Others show money or a pack, or may expire, such as an invitation whose sender has left
    /// the league.
    /// </summary>
    private static readonly NewsType[] textTypes = [NewsType.AchievementReached, NewsType.LeagueResult, NewsType.LeaguePromotion];

    /// <summary>News in a popup or banner.</summary>
    /// <param name="Day">The day on which it was first shown. It may stay on the screen for days.</param>
    /// <param name="Season">
    /// End of the league's season; 0 in a league without seasons. After a long absence, the same news can come for two seasons.
    /// </param>
    private sealed record ShownNews(int User, DateTime Day, long Season, string Words);

    private readonly HashSet<ShownNews> closedNews = [];            // closed news; reminders and invitations may come again on another day
    private readonly HashSet<string> promotions = [];               // texts of promotions, which come again in each session until their end
    private readonly Dictionary<int, int> waits = [];               // visits to the home screen that showed no news, by id of waiting news
    private readonly Dictionary<int, UserNotification> unread = []; // news that did not count as read at the last visit, by id
    private readonly HashSet<int> read = [];                        // ids of news that counts as read
    private int shownUnread;                                        // number of unread news that the screen has shown, in any order
    private Dictionary<SceneObject, ShownNews> visibleNews = [];    // news that was on the screen at the last check
    private UserNotificationManager? menu;                          // the current scene's manager, which shows the news
    private int shownCount, userId;
    private bool signedIn; // whether the user has signed in during this session
    private bool wasSetBack; // true once the clock was set back; server days then begin at any time, so news may come twice on one day
    private DateTimeOffset lastTick;

    protected override void OnBegin()
    {
        signedIn = false;
        unread.Clear();
        read.Clear();
        shownUnread = 0;
        closedNews.RemoveWhere(news => promotions.Contains(news.Words));
    }

    public override void OnTick()
    {
        if (!ReferenceEquals(menu, UserNotificationManager.instance))
            (menu, visibleNews, shownCount) = (UserNotificationManager.instance, [], 0);
        wasSetBack |= World.Clock.Now < lastTick;
        lastTick = World.Clock.Now;
        if (menu is null) return;
        if (!signedIn && CurrentUser.Instance.user is { } user) SignIn(user);
        Receive();
        var before = visibleNews;
        visibleNews = NewsPanels().ToDictionary(static panel => panel, panel => ReadPanel(panel, before.GetValueOrDefault(panel)));
        var offers = visibleNews.Where(static news => news.Key.GetComponent<BundleOfferViewController>() is not null);
        promotions.UnionWith(offers.Select(static news => news.Value.Words));
        foreach (var (panel, news) in before)
            if (!visibleNews.ContainsKey(panel) && !ReferenceEquals(panel, menu.Banners.Interrupted)) RecordClosed(news);
        shownUnread = Math.Min(unread.Count, shownUnread + visibleNews.Keys.Count(panel => !before.ContainsKey(panel)));
    }

    private void Receive()
    {
        if (CurrentUser.Instance.user is not { } user) return;
        if (user.Id != userId) unread.Clear(); // the user has created a new account
        userId = user.Id;
        foreach (var news in user.Notifications)
            if (textTypes.Contains(news.Type) && !read.Contains(news.Id)) unread.TryAdd(news.Id, news);
    }

    /// <summary>
    /// Allows news to be shown again if the server still has unread news, or if a new level was not celebrated. Called once per session.
    /// </summary>
    private void SignIn(User user)
    {
        signedIn = true;
        if (Records.Find(user.Id) is not { } file) return;
        if (PendingNews(file).Any() || LevelUp.Of(file.Stats!, ItemCollection.Instance.XPs) is not null) closedNews.Clear();
    }

    private static IEnumerable<UserNotification> PendingNews(User file) =>
        file.Notifications.Where(static news => Announcements.Of(news.Type) != Announcement.ShownElsewhere);

    /// <summary>Finds all banners, and the popups that have opened by themselves.</summary>
    private IEnumerable<SceneObject> NewsPanels()
    {
        var (popups, comesByItself) = (MenuPopupManager.instance!, menu!.ShownCount > shownCount);
        shownCount = menu.ShownCount;
        // The popup of a championship that is out of time is no news: it opens at each visit to that championship.
        return popups.popupPanels.Select(static popup => popup.panelController)
            .Where(static popup => popup is { Destroyed: false, IsClosing: false })
            .Where(static popup => popup.GetComponentInChildren<ChampionshipLivesPopup>() is null)
            .Where(popup => visibleNews.ContainsKey(popup.Object) || comesByItself && popup == popups.TopPopup)
            .Select(static popup => popup.Object)
            .Concat(menu.Banners.GetComponentsInChildren<UIController>().Select(static banner => banner.Object));
    }

    private ShownNews ReadPanel(SceneObject panel, ShownNews? before)
    {
        var user = CurrentUser.Instance.user;
        var season = League.Of(user) is { HasSeasons: true } league ? league.EndTime : 0;
        var texts = panel.GetComponentsInChildren<Label>().Select(static label => label.Text).Distinct();
        var words = ScreenTexts.Normalize(string.Join(' ', texts));
        if (before is not null) return before with { Words = words };
        return new ShownNews(user?.Id ?? 0, TimedChanges.LatestDayStart(World.Clock.Now), season, words);
    }

    private void RecordClosed(ShownNews news)
    {
        waits.Clear(); // restarts the counts of visits without news, as this news was shown
        if (!closedNews.Add(news) && !wasSetBack) Report($"shown twice: {news.Words}");
    }

    public override void OnHomeScreen()
    {
        if (CurrentUser.Instance.user is not { NewUserStage: >= User.IntroductionDone } user) return;
        if (Records.Find(user.Id) is not { } file) return;
        foreach (var news in PendingNews(file))
        {
            var visits = waits[news.Id] = waits.GetValueOrDefault(news.Id) + 1;
            if (visits == Patience) Report($"{news.Type} {news.Data} waits, and is never shown");
        }
        foreach (var news in unread.Values.ToArray())
        {
            if (file.Notifications.Exists(kept => kept.Id == news.Id)) continue;
            read.Add(news.Id);
            unread.Remove(news.Id);
            if (shownUnread > 0) shownUnread--;
            else Report($"{news.Type} {news.Data} counts as read, but was never shown");
        }
    }
}
