using Orvane.UI;

namespace FumbleStar;

/// <summary>What the menu has told him by itself, in popups and banners: nothing twice, nothing waits for ever, and none counts as read before it was.</summary>
public sealed class NewsBook : Book
{
    private const int Patience = 3; // visits home at which nothing is told, though something waits

    /// <summary>These are read. Of others he sees money, or a pack.</summary>
    private static readonly NewsType[] written = [NewsType.FriendChallenged, NewsType.AchievementReached, NewsType.LeagueResult, NewsType.LeaguePromotion];

    /// <param name="Day">On which it came: it may still stand there when days have passed.</param>
    /// <param name="Season">Its end. Who comes back from a journey may read of two seasons one after another, and they may have gone alike.</param>
    private sealed record Told(int User, DateTime Day, long Season, string Words);

    private readonly HashSet<Told> told = []; // to the end. Reminders and invitations may come again on another day
    private readonly HashSet<string> promotions = []; // among them: they come again each evening until they are over
    private readonly Dictionary<int, int> waits = [];     // how often he was at home since, and since he was last told anything
    private readonly Dictionary<int, UserNotification> unread = []; // written ones of tonight, since he was last told anything
    private readonly HashSet<int> read = [];              // those that were there when he was
    private Dictionary<SceneObject, Told> telling = []; // what is before him, as it was last seen
    private UserNotificationManager? menu;                // that tells it: another scene breaks that off
    private int shown, receiver;
    private bool signedIn; // tonight
    private DateTimeOffset lastLook;

    protected override void Begins()
    {
        signedIn = false;
        unread.Clear();
        read.Clear();
        told.RemoveWhere(news => promotions.Contains(news.Words));
    }

    public override void Follow()
    {
        if (!ReferenceEquals(menu, UserNotificationManager.instance)) (menu, telling, shown) = (UserNotificationManager.instance, [], 0);
        if (World.Clock.Now < lastLook) told.Clear(); // The clock was set back: hours come again, and what they bring.
        lastLook = World.Clock.Now;
        if (menu is null) return;
        if (!signedIn && CurrentUser.Instance.user is { } user) SignIn(user);
        Receive();
        var before = telling;
        telling = Tellers().ToDictionary(static teller => teller, teller => Hear(teller, before.GetValueOrDefault(teller)));
        promotions.UnionWith(telling.Where(static news => news.Key.GetComponent<BundleOfferViewController>() is not null).Select(static news => news.Value.Words));
        foreach (var (teller, news) in before)
            if (!telling.ContainsKey(teller)) Remember(news);
        var begun = telling.Keys.Count(teller => !before.ContainsKey(teller));
        foreach (var news in unread.Keys.Order().Take(begun).ToArray())
        {
            read.Add(news);
            unread.Remove(news);
        }
    }

    private void Receive()
    {
        if (CurrentUser.Instance.user is not { } user) return;
        if (user.Id != receiver) unread.Clear(); // he has begun anew
        receiver = user.Id;
        foreach (var news in user.Notifications)
            if (written.Contains(news.Type) && !read.Contains(news.Id)) unread.TryAdd(news.Id, news);
    }

    /// <summary>What the office still keeps comes again on another evening, and so does a level: it has never heard that he knows them.</summary>
    private void SignIn(User user)
    {
        signedIn = true;
        if (Office.Find(user.Id) is { } file && (Awaited(file).Any() || LevelStep.Of(file.Stats!, ItemCollection.Instance.XPs) is not null)) told.Clear();
    }

    private static IEnumerable<UserNotification> Awaited(User file) => file.Notifications.Where(static news => !Announcement.Of(news.Type).IsToldElsewhere);

    /// <summary>Banners, and popups that nobody has asked for.</summary>
    private IEnumerable<SceneObject> Tellers()
    {
        var (popups, comesByItself) = (MenuPopupManager.instance!, menu!.Shown > shown);
        shown = menu.Shown;
        return popups.popupPanels.Select(static popup => popup.panelController).Where(static popup => popup is { Destroyed: false, Leaving: false })
            .Where(popup => telling.ContainsKey(popup.Object) || comesByItself && popup == popups.Front).Select(static popup => popup.Object)
            .Concat(menu.Banners.GetComponentsInChildren<UIController>().Select(static banner => banner.Object));
    }

    private Told Hear(SceneObject teller, Told? before)
    {
        var user = CurrentUser.Instance.user;
        var words = Reading.Plain(string.Join(' ', teller.GetComponentsInChildren<Label>().Select(static label => label.Text).Distinct()));
        return before is null ? new Told(user?.Id ?? 0, Deadlines.LatestDay(World.Clock.Now), League.Of(user)?.EndTime ?? 0, words) : before with { Words = words };
    }

    private void Remember(Told news)
    {
        waits.Clear(); // others come after it
        if (!told.Add(news)) Tell($"he is told twice: {news.Words}");
    }

    public override void AtRest()
    {
        if (CurrentUser.Instance.user is not { NewUserStage: >= User.KnowsTheGame } user || Office.Find(user.Id) is not { } file) return;
        foreach (var news in Awaited(file))
            if ((waits[news.Id] = waits.GetValueOrDefault(news.Id) + 1) == Patience) Tell($"nobody tells him of {news.Type} {news.Data}");
        foreach (var news in unread.Values.Where(news => !file.Notifications.Exists(kept => kept.Id == news.Id || IsNewerInvitation(kept, news))))
            if (read.Add(news.Id)) Tell($"{news.Type} {news.Data} counts as read, and nobody has told him");
    }

    /// <summary>Of coaches who have asked one after another, only the last one waits for an answer.</summary>
    private static bool IsNewerInvitation(UserNotification news, UserNotification before) => (news.Type, before.Type) == (NewsType.FriendChallenged, NewsType.FriendChallenged);
}
