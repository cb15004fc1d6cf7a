using Desktop;
using Engine;
using FumbleStar;
using Kind = FumbleStar.UserNotification.UserNotificationType;

namespace Tests;

/// <summary>What wanderers write down of things and news is told when it is wrong, and only then.</summary>
public sealed class FindsBookTests : AtOfficeFixture, IOfficeFile
{
    private static readonly Helmet helmet = BuiltInTable.Read<Helmet>("Helmet")[5];

    private readonly IOfficeFile file;
    private readonly List<string> told = [];
    private Action<User> forge = static _ => { };

    public FindsBookTests()
    {
        file = new OfficeFile(Office);
        World.Seed(1);
        World.Scenes.Load(GameScenes.Menu);
        Frames(3);
        CurrentUser.Instance.user!.NewUserStage = User.KnowsTheGame;
    }

    User? IOfficeFile.Find(int id)
    {
        var user = file.Find(id);
        forge(user!);
        return user;
    }

    bool IOfficeFile.TryTakePayment(out Payment payment) => throw new NotSupportedException();

    private T OpenBook<T>() where T : Book, new()
    {
        var book = new T();
        book.Begin(World, this, told.Add);
        book.AtRest();
        return book;
    }

    private void Live(Book book, double seconds)
    {
        for (var left = seconds; left > 0; left -= 0.1)
        {
            Frames(0.1);
            book.Follow();
        }
    }

    private static void GiveHelmet(User user) => user.Unlocked!.Helmets = [.. user.Unlocked.Helmets, new UserItem { ItemId = helmet.Id }];

    public static TheoryData<string, Action<User>> Forgeries => new()
    {
        { "came without a word", GiveHelmet },
        { "came without a word", static user => user.UserChests.Add(new UserChest { Id = 99, ChestId = 1 }) },
        { "the level came without", static user => user.Stats!.UserLevel++ },
        { "the trophy of cup 3 came without", static user => user.TournamentStatus!.TrophiesBowl = [3] },
        { "the level of team", static user => user.userTeams[0].TeamLevel++ },
        { "went without a word", static user => user.Unlocked!.Players = user.Unlocked.Players[1..] },
        { "", static _ => { } },
    };

    [Theory]
    [MemberData(nameof(Forgeries))]
    public void What_comes_or_goes_without_a_word_is_told(string words, Action<User> forgery)
    {
        var book = OpenBook<ThingsBook>();
        Live(book, 1);
        forge = forgery;
        book.AtRest();
        if (words == "") Assert.Empty(told);
        else Assert.Contains(words, Assert.Single(told));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.5)] // he leaves before the office has answered, and sees no feast
    public void A_level_that_somebody_has_bought_for_his_team_is_no_fault(double lateness)
    {
        var book = OpenBook<ThingsBook>();
        MiniMenuController.instance!.Open<TeamSelection>();
        Live(book, 2);
        World.Web.BadLine = new BadLine(() => World.Clock.RealTime) { Lateness = lateness };
        World.FindButton("upgrade").Clicked.Invoke();
        Live(book, 0.3);
        if (lateness > 0) MiniMenuController.instance.GoBack();
        Live(book, 2);
        Assert.Equal(2, file.Find(CurrentUser.Instance.user!.Id)!.userTeams[0].TeamLevel);
        book.AtRest();
        Assert.Empty(told);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_unpacked_has_to_be_in_the_file(bool isThere)
    {
        var book = OpenBook<ThingsBook>();
        ChestController.instance!.DataManager_OnFreeItems([new FreeItem { ItemType = (int)Bundle.BundleItemType.Helmet, ItemId = helmet.Id, Quantity = 1 }]);
        Live(book, 2);
        if (isThere) forge = GiveHelmet;
        book.AtRest();
        Assert.Equal(!isThere, told.Exists(static words => words.Contains("the office hasn't got it")));
        Assert.Equal(isThere, told.Count == 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_has_bought_something_knows_it_if_only_the_answer_got_lost(bool isLost)
    {
        var book = OpenBook<ThingsBook>();
        World.Web.BadLine = new BadLine(() => World.Clock.RealTime) { LosesAnswers = isLost };
        var card = Widgets.Text(Canvas.Create("Shelf", 1000).Transform, helmet.ShortName(), 40).Object;
        book.Pressed(card.AddComponent<Button>());
        card.Destroy();
        Live(book, 1);
        forge = GiveHelmet;
        book.AtRest();
        Assert.Equal(isLost, told.Count == 0);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_hears_that_a_suit_is_his_knows_what_is_in_it(bool isInIt)
    {
        var suits = Array.FindAll(ItemCollection.Instance.Bundles, BundleContents.IsSuit);
        var came = (isInIt ? suits[0] : suits[^1]).BundleItems.Select(Bundle.GetItemFromBundleItem).OfType<Helmet>().Single();
        var book = OpenBook<ThingsBook>();
        ModalPanel.Ask("IT IS YOURS", $"The {suits[0].Name} is paid for.").Cancel();
        Live(book, 1);
        forge = user => user.Unlocked!.Helmets = [.. user.Unlocked.Helmets, new UserItem { ItemId = came.Id }];
        book.AtRest();
        Assert.Equal(isInIt, told.Count == 0);
    }

    [Theory]
    [InlineData(Kind.LeaguePromotion, true)]
    [InlineData(Kind.TrainPlayer, false)] // waits for him elsewhere
    public void News_that_never_come_are_told(Kind kind, bool isFault)
    {
        forge = user => user.Notifications.Add(new UserNotification { Id = 99, Type = kind });
        var book = OpenBook<NewsBook>();
        for (var visit = 0; visit < 5; visit++) book.AtRest();
        Assert.Equal(isFault ? 1 : 0, told.Count);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(1, false)]
    [InlineData(2, true)] // and only one of them
    public void News_that_count_as_read_before_anybody_has_told_them_are_told(int count, bool isShown)
    {
        var book = OpenBook<NewsBook>();
        for (var news = 0; news < count; news++) CurrentUser.Instance.user!.Notifications.Add(new UserNotification { Id = 99 + news, Type = Kind.LeagueResult }); // the office has forgotten it by now
        Live(book, 0.3);
        if (isShown) UserNotificationManager.instance!.WhenFree(static () => ModalPanel.Ask("SEASON OVER", "You are third.").Cancel());
        Live(book, 1);
        MenuPopupManager.instance!.Front?.GetComponentInChildren<ModalPanel>()!.OnCancel();
        Live(book, 1);
        book.AtRest();
        Assert.Equal(isShown ? count - 1 : count, told.Count(static words => words.Contains("counts as read")));
    }

    /// <summary>It is noon, and the office's day begins at four.</summary>
    [Theory]
    [InlineData("AGAIN", 0, true)]
    [InlineData("AGAIN", 11, true)]
    [InlineData("AGAIN", 17, false)]
    [InlineData("SOMETHING ELSE", 0, false)]
    public void News_that_come_twice_in_a_day_are_told(string second, int hours, bool isFault)
    {
        var book = OpenBook<NewsBook>();
        Announce(book, "AGAIN");
        Wall.Pass(hours * 3600);
        Announce(book, second);
        Assert.Equal(isFault ? 1 : 0, told.Count);
    }

    [Fact]
    public void News_belong_to_the_day_on_which_they_came()
    {
        var book = OpenBook<NewsBook>();
        Announce(book, "AGAIN", standsFor: 17);
        Announce(book, "AGAIN");
        Assert.Empty(told);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_promotion_may_come_again_on_another_evening(bool isAnother, bool isFault)
    {
        var book = OpenBook<NewsBook>();
        Promote();
        if (isAnother) book.Begin(World, this, told.Add);
        Promote();
        Assert.Equal(isFault ? 1 : 0, told.Count);

        void Promote() => Show(book, static () => MenuPopupManager.instance!.Open<BundleOfferViewController>());
    }

    [Fact]
    public void News_may_wait_while_others_are_told()
    {
        forge = static user => user.Notifications.Add(new UserNotification { Id = 99, Type = Kind.LeaguePromotion });
        var book = OpenBook<NewsBook>();
        for (var visit = 0; visit < 5; visit++)
        {
            Announce(book, $"{visit}");
            book.AtRest();
        }
        Assert.Empty(told);
    }

    private void Announce(Book book, string words, int standsFor = 0) => Show(book, () => ModalPanel.Ask(words, "").Cancel(), standsFor);

    /// <param name="standsFor">So many hours, by the clock on the wall.</param>
    private void Show(Book book, Action news, int standsFor = 0)
    {
        UserNotificationManager.instance!.WhenFree(news);
        Live(book, 1);
        Wall.Pass(standsFor * 3600);
        MenuPopupManager.CancelFront();
        Live(book, 1);
    }
}
