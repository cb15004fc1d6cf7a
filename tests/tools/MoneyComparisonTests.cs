/*
 * Feeds a MoneyComparison with texts, presses and payments, and checks which faults it passes to
 * its callback. A test writes sums on one label, reports presses and ticks by hand, and books
 * payments in the nested Bank, which moves the same user's balance. CheckBalance then refreshes
 * the menu and visits the home screen, so the list of faults is read only after it. A second class
 * tests how sums are parsed from texts, without a game.
 */
using System.Diagnostics.CodeAnalysis;
using Engine;
using FumbleStar;
using Orvane.Data;

namespace Tests;

/// <summary>The monkey test's check of payments reports faults, and only those.</summary>
public sealed class MoneyComparisonTests : GameWithServerFixture
{
    private readonly MoneyComparison comparison = new();
    private readonly Bank bank = new();
    private readonly List<string> faults = [];
    private readonly Label screen;

    public MoneyComparisonTests()
    {
        World.Scenes.Load(SceneNames.Menu);
        Frames(3);
        CurrentUser.Instance.user!.NewUserStage = User.IntroductionDone;
        screen = Widgets.Text(Canvas.Create("Screen", 1000).Transform, "", 40).Sized(600, 60);
        bank.File = CurrentUser.Instance.user;
        comparison.BeginSession(World, bank, faults.Add);
        comparison.OnHomeScreen();
    }

    /// <summary>Text on the screen at a press, the payments that follow, the text after them, and the expected fault.</summary>
    [Theory]
    [InlineData("HELMET: 1,240", new[] { -1240 }, "", null)]
    [InlineData("HELMET: 1,240", new[] { -1250 }, "", "1250 cash (IAPSuccess) was paid, but no such price")]
    [InlineData("HELMET: 1,240", new[] { -1240, -1240 }, "", "1240 cash (IAPSuccess) was paid more often")]
    [InlineData("", new[] { 350 }, "FOR YOU: 350", null)]
    [InlineData("350 FOR 5 COINS", new[] { 350 }, "", null)] // the text has gone when the payment arrives
    [InlineData("", new[] { 350 }, "FOR YOU: 300", "350 cash (IAPSuccess) was paid, but never shown")]
    public void Payments_that_no_text_announces_are_reported(string read, int[] payments, string then, string? fault)
    {
        screen.Text = read;
        comparison.OnPressed(null);
        // The payments arrive between press and tick, so the comparison can read the first text
        // only at the press and the second only at the tick.
        foreach (var cash in payments) bank.Pay(cash);
        screen.Text = then;
        comparison.OnTick();
        CheckBalance();
        Assert.Equal(fault is null ? 0 : 1, faults.Count);
        Assert.All(faults, message => Assert.StartsWith(fault!, message));
    }

    /// <summary>
    /// With a delay of 60 seconds the request is still unanswered when the payment comes, so the
    /// price read before it explains the 350. Without a delay the request is over by then, and five
    /// presses without a sum have made the text too old to explain the payment.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(60, false)]
    public void A_payment_of_a_slow_server_is_matched_with_the_text_read_at_its_request(double late, bool isWrong)
    {
        World.Web.BadConnection = new BadConnection(() => World.Clock.RealTime) { Delay = late };
        screen.Text = "350 FOR 5 COINS";
        comparison.OnPressed(null);
        DataManager.Instance.StoreController_RequestDailyDeals();
        Frames(0.1);
        screen.Text = "";
        for (var presses = 0; presses < 5; presses++) comparison.OnPressed(null);
        bank.Pay(350);
        CheckBalance();
        Assert.Equal(isWrong, faults.Count > 0);
    }

    /// <summary>
    /// Both events pay the 15 that was read five presses before. Only the level-up may be matched
    /// with so old a text; the payment for the advert is a fault.
    /// </summary>
    [Theory]
    [InlineData(EventID.UserLevelUp, false)]
    [InlineData(EventID.AdvertComplete, true)]
    public void A_level_up_may_be_paid_later_than_it_was_celebrated(EventID what, bool isWrong)
    {
        screen.Text = "LEVEL 4! 15";
        comparison.OnPressed(null);
        screen.Text = "";
        for (var presses = 0; presses < 5; presses++) comparison.OnPressed(null);
        bank.Pay(what, 15);
        CheckBalance();
        Assert.Equal(isWrong, faults.Count > 0);
    }

    /// <summary>A result shows one sum: the cash found and the rewards of goals, minus the stake.</summary>
    [Fact]
    public void Payments_of_one_request_may_be_announced_as_one_sum()
    {
        screen.Text = "STAKE: 100";
        comparison.OnPressed(null);
        // One call gives the three payments one request number. Their sum is -100 + 520 + 37 =
        // 457, which the result shows, while neither 520 nor 37 is ever on the label.
        bank.Pay(EventID.MatchEnd, -100, 520, 37);
        screen.Text = "+457";
        comparison.OnTick();
        CheckBalance();
        Assert.Empty(faults);
    }

    /// <summary>Conceding costs the stake shown before the match. More time for a championship costs the price at the press.</summary>
    [Theory]
    [InlineData(EventID.MatchAborted, 75, 0)]
    [InlineData(EventID.MatchAborted, 80, 1)]
    [InlineData(EventID.ContinueChampionship, 75, 1)]
    public void Only_a_stake_may_be_paid_long_after_it_was_shown(EventID what, int paid, int wrong)
    {
        screen.Text = "STAKE: 75";
        comparison.OnPressed(null);
        screen.Text = "CONCEDE?";
        for (var press = 0; press < 5; press++) comparison.OnPressed(null);
        bank.Pay(what, -paid);
        CheckBalance();
        Assert.Equal(wrong, faults.Count);
    }

    /// <summary>Picks are paid at the draft's end. Meanwhile, the user may visit the store and the home screen.</summary>
    [Theory]
    [InlineData(nameof(DraftMenuController), 0)]
    [InlineData(nameof(StoreController), 1)]
    public void A_picked_player_must_cost_what_the_draft_showed_even_before_a_visit_to_the_home_screen(string shownIn, int wrong)
    {
        var menu = MiniMenuController.instance!;
        menu.showingMenuAlias = shownIn;
        screen.Text = "PICK: 15";
        comparison.OnPressed(null);
        screen.Text = "";
        menu.showingMenuAlias = MiniMenuController.Home;
        // This visit without a payment must not make the comparison forget a pick read in the
        // draft. The same text read in the store no longer explains the 15 coins afterwards.
        CheckBalance();
        comparison.OnPressed(null);
        bank.PayCoins(EventID.ContinueChampionship, 15);
        CheckBalance();
        Assert.Equal(wrong, faults.Count);
    }

    /// <summary>A result that was shown to its end has announced the reward.</summary>
    [Theory]
    [InlineData(EventID.MatchEnd, "", false, 1)]
    [InlineData(EventID.MatchEnd, "", true, 0)]       // the user closes the game before the result shows it
    [InlineData(EventID.MatchEnd, "later", false, 0)] // the server was unreachable, and the screen promised to pay later
    [InlineData(EventID.MiniGame_End, "", false, 1)]
    [InlineData(EventID.MiniGame_End, "", true, 0)]
    [InlineData(EventID.AdvertComplete, "", true, 1)]
    public void A_match_reward_must_be_shown_unless_the_user_closes_the_game(EventID what, string label, bool closes, int wrong)
    {
        var match = new SceneObject("Match").AddComponent<LevelController>(static match => match.Enabled = false);
        match.gameState = GameState.gameEnd;
        // The label's text is empty in each case, so the promise to pay later can be recognized
        // only by the name of its object.
        screen.Object.Name = label;
        comparison.OnTick();
        bank.Pay(what, 73);
        // Closing must be reported before the match is destroyed. It excuses the unseen reward of
        // a match or a mini game, but not the payment for an advert.
        if (closes) comparison.OnClose(cut: false);
        match.Object.Destroy();
        Frames(0.1);
        CheckBalance();
        Assert.Equal(wrong, faults.Count);
    }

    [Theory]
    [InlineData(50, false)]
    [InlineData(0, true)]
    public void Money_promised_by_a_reward_card_must_arrive(int comes, bool isWrong)
    {
        if (comes > 0) bank.Pay(comes);
        ChestController.instance!.ShowUnlockPopup(new DailyReward(cash: 50));
        // 59 looks, a tenth of a second apart, with the space bar pressed at looks 8, 16 and so on
        // up to 56, take the user through the card.
        for (var looks = 1; looks < 60; looks++)
        {
            Frames(0.1);
            comparison.OnTick();
            if (looks % 8 > 0) continue;
            World.Input.Push(InputEvent.Press(Key.Space));
            World.Input.Push(InputEvent.Release(Key.Space));
        }
        CheckBalance();
        // Missing money isn't a fault yet in the session that showed the card. The check in the
        // next session reports it.
        Assert.Empty(faults);
        comparison.BeginSession(World, bank, faults.Add); // a new session
        CheckBalance();
        Assert.Equal(isWrong ? ["the reward +50 was shown, but never paid"] : [], faults);
    }

    [Fact]
    public void A_balance_that_differs_from_the_sum_of_payments_is_reported()
    {
        bank.File!.Currency!.Cash += 7;
        CheckBalance();
        Assert.Contains("the sum of its payments", Assert.Single(faults));
    }

    /// <summary>Updates the balance in the menu, then lets the comparison check it.</summary>
    private void CheckBalance()
    {
        // The bank changes the user directly, so the event that tells the menu of new data has to
        // be raised by hand. The frames give the menu time to show the balance before it is
        // compared.
        DataManager.Instance.CurrentDataProvider!.OnUserUpdated.Invoke();
        Frames(4);
        comparison.OnHomeScreen();
    }

    /// <summary>Fake server records, whose payments the test decides.</summary>
    private sealed class Bank : IServerRecords
    {
        private readonly Queue<Payment> payments = new();
        private int requests;

        public User? File { get; set; }

        public void Pay(int cash) => Pay(EventID.IAPSuccess, cash);

        /// <summary>
        /// Counts one request for a call, however many sums it has, and moves the balance with each
        /// payment, so both agree unless a test changes the balance itself. File must be set
        /// before.
        /// </summary>
        public void Pay(EventID what, params int[] sums)
        {
            requests++;
            foreach (var cash in sums)
            {
                payments.Enqueue(new Payment(File!.Id, requests, what, cash, 0));
                File.Currency!.Cash += cash;
            }
        }

        public void PayCoins(EventID what, int price)
        {
            payments.Enqueue(new Payment(File!.Id, ++requests, what, 0, -price));
            File.Currency!.Coins -= price;
        }

        User? IServerRecords.Find(int id) => File;
        /// <summary>
        /// Hands out each payment once, in the order of booking, and returns false when none is
        /// left.
        /// </summary>
        bool IServerRecords.TryTakePayment([NotNullWhen(true)] out Payment? payment) => payments.TryDequeue(out payment);
    }
}

/// <summary>Reads sums of money from texts on the screen.</summary>
public sealed class DisplayedAmountTests
{
    /// <summary>
    /// Each row holds a text, an amount it can stand for and one it can't. A shortened sum covers a
    /// range: 12 K matches 12,999 but not 13,000, and 12.35 K matches 12,345. The K of KICKS is no
    /// unit, so 5 KICKS means 5 and not 5,000.
    /// </summary>
    public static TheoryData<string, int, int> Prices => new()
    {
        { "1,240", 1240, 1241 }, { "+50 CASH", 50, 51 }, { "STAKE: 5", 5, 4 }, { "5 KICKS", 5, 5000 },
        { "12.35 K", 12_345, 12_500 }, { "12 K", 12_999, 13_000 }, { "1.5 M", 1_512_000, 1_700_000 },
    };

    [Theory]
    [MemberData(nameof(Prices))]
    public void A_written_sum_matches_only_amounts_that_it_can_stand_for(string text, int meant, int another)
    {
        var sum = Assert.Single(DisplayedAmount.ParseAll(text));
        Assert.True(sum.Matches(meant));
        Assert.False(sum.Matches(another));
    }
}
