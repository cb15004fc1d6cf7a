/*
 * Compares what the game shows of items, championships and news with what the server's records
 * hold, and expects reports of the differences. The class is itself the source of records: Find
 * reads the test server's file and lets forge change the user, so a test can make the file
 * disagree with the game. StartComparison begins a session and visits the home screen, Run
 * alternates frames with ticks, and a later OnHomeScreen makes the comparison look again. A
 * forgery set before StartComparison belongs to the first look, one set after it appears as a
 * change.
 */
using Desktop;
using Engine;
using FumbleStar;
using Orvane.Data;
using Kind = FumbleStar.UserNotification.UserNotificationType;

namespace Tests;

/// <summary>The monkey test's checks of items and news report faults, and only those.</summary>
public sealed class PossessionComparisonTests : GameWithServerFixture, IServerRecords
{
    private static readonly Helmet helmet = BuiltInTable.Read<Helmet>("Helmet")[5];

    private readonly IServerRecords file;
    private readonly List<string> reports = [];
    /// <summary>
    /// Runs on the user at each Find, and changes nothing until a test replaces it.
    /// </summary>
    private Action<User> forge = static _ => { };

    public PossessionComparisonTests()
    {
        file = new ServerRecords(Server);
        World.Seed(1);
        World.Scenes.Load(SceneNames.Menu);
        Frames(3);
        CurrentUser.Instance.user!.NewUserStage = User.IntroductionDone;
    }

    User? IServerRecords.Find(int id)
    {
        var user = file.Find(id);
        forge(user!);
        return user;
    }

    bool IServerRecords.TryTakePayment(out Payment payment) => throw new NotSupportedException();

    private T StartComparison<T>() where T : ServerComparison, new()
    {
        var comparison = new T();
        comparison.BeginSession(World, this, reports.Add);
        comparison.OnHomeScreen();
        return comparison;
    }

    /// <summary>
    /// Each tick comes after a tenth of a second of frames. The rounding of 0.1 decides about the
    /// last step: 0.3 seconds give 3 ticks, but 1 second gives 11.
    /// </summary>
    private void Run(ServerComparison comparison, double seconds)
    {
        for (var left = seconds; left > 0; left -= 0.1)
        {
            Frames(0.1);
            comparison.OnTick();
        }
    }

    private static void GiveHelmet(User user) => user.Unlocked!.Helmets = [.. user.Unlocked.Helmets, new UserItem { ItemId = helmet.Id }];

    /// <summary>
    /// Each row changes one thing, as exactly one report is expected for it. The last row changes
    /// nothing and expects none.
    /// </summary>
    public static TheoryData<string, Action<User>> Forgeries => new()
    {
        { "was added, but never shown", GiveHelmet },
        { "was added, but never shown", static user => user.UserChests.Add(new UserChest { Id = 99, ChestId = 1 }) },
        { "the level was added", static user => user.Stats!.UserLevel++ },
        { "the trophy of cup 3 was added", static user => user.TournamentStatus!.TrophiesBowl = [3] },
        { "the level of team", static user => user.userTeams[0].TeamLevel++ },
        { "disappeared", static user => user.Unlocked!.Players = user.Unlocked.Players[1..] },
        { "", static _ => { } },
    };

    [Theory]
    [MemberData(nameof(Forgeries))]
    public void Items_that_appear_or_vanish_without_notice_are_reported(string words, Action<User> forgery)
    {
        var comparison = StartComparison<PossessionComparison>();
        Run(comparison, 1);
        forge = forgery;
        comparison.OnHomeScreen();
        if (words == "") Assert.Empty(reports);
        else Assert.Contains(words, Assert.Single(reports));
    }

    /// <summary>The server ignores a championship match if the user has begun no championship.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_championship_match_that_does_not_count_is_reported(bool counts)
    {
        if (counts) DataManager.Instance.ChampionshipController_StartChampionship(1);
        Frames(0.5);
        var comparison = StartComparison<ChampionshipComparison>();
        LoadingManager.Instance.LoadChampionshipGame();
        Until(static () => LevelController.instance is { gameState: GameState.playing }, atMost: 60);
        CurrentGame.Instance.EndCurrentMatch((int)CurrentGame.WinningTeam.Player1);
        // The result needs time to reach the server before the home screen compares the counts.
        Run(comparison, 2);
        comparison.OnHomeScreen();
        if (counts) Assert.Empty(reports);
        else Assert.Equal("1 championship matches were won or lost, but the server has counted 0", Assert.Single(reports));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.5)] // the user leaves before the server answers, and misses the celebration
    public void A_bought_team_level_is_not_reported(double lateness)
    {
        var comparison = StartComparison<PossessionComparison>();
        MiniMenuController.instance!.Open<TeamSelection>();
        Run(comparison, 2);
        World.Web.BadConnection = new BadConnection(() => World.Clock.RealTime) { Delay = lateness };
        World.FindButton("upgrade").Clicked.Invoke();
        Run(comparison, 0.3);
        // With an answer after 0.5 seconds, the user is gone after 0.3, and the level arrives
        // during the next run.
        if (lateness > 0) MiniMenuController.instance.GoBack();
        Run(comparison, 2);
        // Read from the file without forgeries. It proves that the level was bought, as otherwise
        // an empty list of reports would say nothing.
        Assert.Equal(2, file.Find(CurrentUser.Instance.user!.Id)!.userTeams[0].TeamLevel);
        comparison.OnHomeScreen();
        Assert.Empty(reports);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_unpacked_item_that_the_server_lacks_is_reported(bool isThere)
    {
        var comparison = StartComparison<PossessionComparison>();
        var reward = new FreeItem { ItemType = (int)Bundle.BundleItemType.Helmet, ItemId = helmet.Id, Quantity = 1 };
        // Calls the handler directly, so the game shows the helmet as a reward while the server's
        // file gets none.
        ChestController.instance!.DataManager_OnFreeItems([reward]);
        Run(comparison, 2);
        if (isThere) forge = GiveHelmet;
        comparison.OnHomeScreen();
        Assert.Equal(!isThere, reports.Exists(static words => words.Contains("was shown as a reward, but is missing")));
        // A helmet that is there must cause no report at all, not even that it was added, since
        // the card has announced it.
        Assert.Equal(isThere, reports.Count == 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_bought_item_is_not_reported_if_only_the_servers_answer_got_lost(bool isLost)
    {
        var comparison = StartComparison<PossessionComparison>();
        World.Web.BadConnection = new BadConnection(() => World.Clock.RealTime) { DropsAnswers = isLost };
        // A label with the helmet's name stands for its card in the shop. It is gone before the
        // next tick, so only the press can connect the user with the helmet. That is enough when
        // answers are dropped; when they arrive, a helmet without a notice is reported.
        var card = Widgets.Text(Canvas.Create("Shelf", 1000).Transform, helmet.ShortName(), 40).Object;
        comparison.OnPressed(card.AddComponent<Button>());
        card.Destroy();
        Run(comparison, 1);
        forge = GiveHelmet;
        comparison.OnHomeScreen();
        Assert.Equal(isLost, reports.Count == 0);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_notice_of_a_bought_suit_covers_the_items_in_it(bool isInIt)
    {
        var suits = Array.FindAll(ItemCollection.Instance.Bundles, BundleContents.IsSuit);
        // Single demands exactly one helmet in the suit. The notice names the first suit only, so
        // the helmet of the last one comes without notice and must be reported.
        var came = (isInIt ? suits[0] : suits[^1]).BundleItems.Select(Bundle.GetItemFromBundleItem).OfType<Helmet>().Single();
        var comparison = StartComparison<PossessionComparison>();
        ModalPanel.Ask("IT IS YOURS", $"The {suits[0].Name} is paid for.").Cancel();
        Run(comparison, 1);
        forge = user => user.Unlocked!.Helmets = [.. user.Unlocked.Helmets, new UserItem { ItemId = came.Id }];
        comparison.OnHomeScreen();
        Assert.Equal(isInIt, reports.Count == 0);
    }

    [Theory]
    [InlineData(Kind.LeaguePromotion, true)]
    [InlineData(Kind.TrainPlayer, false)] // needs no popup, as the screen for training shows it
    public void News_that_are_never_shown_are_reported(Kind kind, bool isFault)
    {
        forge = user => user.Notifications.Add(new UserNotification { Id = 99, Type = kind });
        var comparison = StartComparison<NewsComparison>();
        // With the one in StartComparison, these are six visits. The same missing popup must be
        // reported once, not again at each visit.
        for (var visit = 0; visit < 5; visit++) comparison.OnHomeScreen();
        Assert.Equal(isFault ? 1 : 0, reports.Count);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(1, false)]
    [InlineData(2, true)] // only one of them is shown
    public void News_marked_as_read_without_being_shown_are_reported(int count, bool isShown)
    {
        var comparison = StartComparison<NewsComparison>();
        // The server no longer has these notifications.
        for (var news = 0; news < count; news++)
            CurrentUser.Instance.user!.Notifications.Add(new UserNotification { Id = 99 + news, Type = Kind.LeagueResult });
        Run(comparison, 0.3);
        if (isShown) UserNotificationManager.instance!.RunWhenIdle(static () => ModalPanel.Ask("SEASON OVER", "You are third.").Cancel());
        Run(comparison, 1);
        // Without a popup, the null check skips the whole chain, OnCancel included.
        MenuPopupManager.instance!.TopPopup?.GetComponentInChildren<ModalPanel>()!.OnCancel();
        Run(comparison, 1);
        comparison.OnHomeScreen();
        // One popup accounts for one notification: of 2, 1 is still reported, and of 1, none.
        Assert.Equal(isShown ? count - 1 : count, reports.Count(static words => words.Contains("counts as read")));
    }

    /// <summary>The test starts at noon, and the server's day at four in the morning.</summary>
    [Theory]
    [InlineData("AGAIN", 0, true)]
    [InlineData("AGAIN", 11, true)]
    [InlineData("AGAIN", 17, false)]
    [InlineData("SOMETHING ELSE", 0, false)]
    public void News_shown_twice_on_one_day_are_reported(string second, int hours, bool isFault)
    {
        var comparison = StartComparison<NewsComparison>();
        Announce(comparison, "AGAIN");
        // 11 hours after noon it is 23:00 on the same server day; 17 hours after, it is 05:00 and
        // a new one has begun, so the same words may come again.
        Wall.Advance(hours * 3600);
        Announce(comparison, second);
        Assert.Equal(isFault ? 1 : 0, reports.Count);
    }

    /// <summary>The server's days begin earlier by a clock that was set back, so its news may rightly come again.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void News_shown_again_in_another_session_are_reported_unless_the_clock_was_set_back(int hours, bool isFault)
    {
        var comparison = StartComparison<NewsComparison>();
        Run(comparison, 0.1);
        // Set back during the first session and before both announcements. With 0 hours the clock
        // stays as it was, and a new session alone doesn't excuse the repetition.
        Wall.Advance(-hours * 3600);
        Announce(comparison, "AGAIN");
        comparison.BeginSession(World, this, reports.Add);
        Announce(comparison, "AGAIN");
        Assert.Equal(isFault ? 1 : 0, reports.Count);
    }

    [Fact]
    public void News_count_for_the_day_on_which_they_opened()
    {
        var comparison = StartComparison<NewsComparison>();
        // Opens at noon and closes at 05:00, after the server's day has changed. The second news
        // opens on the new day, so counting by the closing time would wrongly find a repetition.
        Announce(comparison, "AGAIN", hoursOpen: 17);
        Announce(comparison, "AGAIN");
        Assert.Empty(reports);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_promotion_shown_twice_is_reported_unless_a_new_session_began(bool isAnother, bool isFault)
    {
        var comparison = StartComparison<NewsComparison>();
        var offer = new BundleOffer { ExpiresAt = $"{World.Clock.Now.UtcDateTime.AddDays(1):s}" };
        ItemCollection.Instance.BundleOfferProducts = [new BundleOfferProduct()];
        Promote();
        // Unlike with news in a popup, a new session is enough to excuse the second display.
        if (isAnother) comparison.BeginSession(World, this, reports.Add);
        Promote();
        Assert.Equal(isFault ? 1 : 0, reports.Count);

        void Promote() => Show(comparison, () => BundleOffersController.instance!.DisplayBundleOfferView(offer));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(0.05, false)] // shorter than the time between two checks
    [InlineData(1, false)]
    public void A_banner_shown_twice_is_reported_unless_the_user_left_it_for_another_screen(double secondsAway, bool isFault)
    {
        var comparison = StartComparison<NewsComparison>();
        Run(comparison, 0.1);
        var banners = World.FindComponent<MenuBanners>()!;
        ShowBanner();
        Run(comparison, 1);
        if (secondsAway > 0)
        {
            MiniMenuController.instance!.Open<ProfileView>();
            // A bare frame runs without OnTick, so the comparison has no check while the other
            // screen is open and must still find out that the user was away.
            if (secondsAway < 0.1) World.RunFrame(secondsAway);
            else Run(comparison, secondsAway);
            MiniMenuController.instance.GoBack(); // the banner appears again
        }
        else ShowBanner();
        Run(comparison, 10);
        Assert.Equal(isFault ? 1 : 0, reports.Count);

        void ShowBanner() => banners.Show("reminder/reminder", static (_, _) => Stay(), static () => { });

        // Keeps the banner up for two seconds, so it hasn't finished when the user leaves after
        // one.
        static IEnumerator<Wait> Stay()
        {
            yield return Wait.RealSeconds(2);
        }
    }

    [Fact]
    public void News_that_wait_behind_others_are_not_reported()
    {
        forge = static user => user.Notifications.Add(new UserNotification { Id = 99, Type = Kind.LeaguePromotion });
        var comparison = StartComparison<NewsComparison>();
        for (var visit = 0; visit < 5; visit++)
        {
            // Each visit has words of its own, since repeated ones would be reported. Without a
            // popup before each visit, five visits do report a waiting promotion, as an earlier
            // test shows.
            Announce(comparison, $"{visit}");
            comparison.OnHomeScreen();
        }
        Assert.Empty(reports);
    }

    private void Announce(ServerComparison comparison, string words, int hoursOpen = 0) =>
        Show(comparison, () => ModalPanel.Ask(words, "").Cancel(), hoursOpen);

    /// <param name="hoursOpen">Hours of wall-clock time for which the news stay open.</param>
    private void Show(ServerComparison comparison, Action news, int hoursOpen = 0)
    {
        // The news wait until the menu is idle, then a second of ticks sees them open. The wall
        // clock moves while they are still open, and the last ticks see them closed.
        UserNotificationManager.instance!.RunWhenIdle(news);
        Run(comparison, 1);
        Wall.Advance(hoursOpen * 3600);
        MenuPopupManager.CancelTopPopup();
        Run(comparison, 1);
    }
}
