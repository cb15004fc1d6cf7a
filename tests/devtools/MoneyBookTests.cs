using System.Diagnostics.CodeAnalysis;
using Engine;
using FumbleStar;
using Orvane.Data;

namespace Tests;

/// <summary>Somebody's book about his money tells what is wrong with it, and only that.</summary>
public sealed class MoneyBookTests : AtOfficeFixture
{
    private readonly MoneyBook book = new();
    private readonly Bank bank = new();
    private readonly List<string> faults = [];
    private readonly Label screen;

    public MoneyBookTests()
    {
        World.Scenes.Load(GameScenes.Menu);
        Frames(3);
        CurrentUser.Instance.user!.NewUserStage = User.KnowsTheGame;
        screen = Widgets.Text(Canvas.Create("Screen", 1000).Transform, "", 40).Sized(600, 60);
        bank.File = CurrentUser.Instance.user;
        book.Begin(World, bank, faults.Add);
        book.AtRest();
    }

    /// <summary>What he reads, where he presses; what the office then takes or gives; what he reads next; and what is wrong with that.</summary>
    [Theory]
    [InlineData("HELMET: 1,240", new[] { -1240 }, "", null)]
    [InlineData("HELMET: 1,240", new[] { -1250 }, "", "1250 cash (IAPSuccess) was paid, and could be read nowhere")]
    [InlineData("HELMET: 1,240", new[] { -1240, -1240 }, "", "1240 cash (IAPSuccess) was paid once more")]
    [InlineData("", new[] { 350 }, "FOR YOU: 350", null)]
    [InlineData("350 FOR 5 COINS", new[] { 350 }, "", null)] // and the screen has gone when it comes
    [InlineData("", new[] { 350 }, "FOR YOU: 300", "350 cash (IAPSuccess) came without a word")]
    public void Money_that_nobody_speaks_of_is_told(string read, int[] payments, string then, string? fault)
    {
        screen.Text = read;
        book.Pressed(null);
        foreach (var cash in payments) bank.Pay(cash);
        screen.Text = then;
        book.Follow();
        Rest();
        Assert.Equal(fault is null ? 0 : 1, faults.Count);
        Assert.All(faults, told => Assert.StartsWith(fault!, told));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(60, false)]
    public void Whoever_has_pressed_on_while_the_office_was_late_knows_what_it_pays_for(double late, bool isWrong)
    {
        World.Web.BadLine = new BadLine(() => World.Clock.RealTime) { Lateness = late };
        screen.Text = "350 FOR 5 COINS";
        book.Pressed(null);
        DataManager.Instance.StoreController_RequestDailyDeals();
        Frames(0.1);
        screen.Text = "";
        for (var presses = 0; presses < 5; presses++) book.Pressed(null);
        bank.Pay(350);
        Rest();
        Assert.Equal(isWrong, faults.Count > 0);
    }

    [Theory]
    [InlineData(EventID.UserLevelUp, false)]
    [InlineData(EventID.AdvertComplete, true)]
    public void A_level_that_was_celebrated_while_the_office_was_away_is_paid_later(EventID what, bool isWrong)
    {
        screen.Text = "LEVEL 4! 15";
        book.Pressed(null);
        screen.Text = "";
        for (var presses = 0; presses < 5; presses++) book.Pressed(null);
        bank.Pay(what, 15);
        Rest();
        Assert.Equal(isWrong, faults.Count > 0);
    }

    /// <summary>A result shows what was found, the price of some goals, and less what was staked.</summary>
    [Fact]
    public void What_one_request_brings_may_be_told_in_one_figure()
    {
        screen.Text = "STAKE: 100";
        book.Pressed(null);
        bank.Pay(EventID.MatchEnd, -100, 520, 37);
        screen.Text = "+457";
        book.Follow();
        Rest();
        Assert.Empty(faults);
    }

    /// <summary>Whoever concedes pays what he has staked before the match. Its price is no news then, and any other is.</summary>
    [Theory]
    [InlineData(75, 0)]
    [InlineData(80, 1)]
    public void A_stake_is_known_from_before_the_match(int paid, int wrong)
    {
        screen.Text = "STAKE: 75";
        book.Pressed(null);
        screen.Text = "CONCEDE?";
        for (var press = 0; press < 5; press++) book.Pressed(null);
        bank.Pay(EventID.MatchAborted, -paid);
        Rest();
        Assert.Equal(wrong, faults.Count);
    }

    /// <summary>A result that was read to its end has said what the match brings.</summary>
    [Theory]
    [InlineData(EventID.MatchEnd, "", false, 1)]
    [InlineData(EventID.MatchEnd, "", true, 0)]       // he closes the game before the result has told it
    [InlineData(EventID.MatchEnd, "later", false, 0)] // the office was away, and he has read that it will pay him
    [InlineData(EventID.MiniGame_End, "", false, 1)]
    [InlineData(EventID.MiniGame_End, "", true, 0)]
    [InlineData(EventID.AdvertComplete, "", true, 1)]
    public void What_a_match_brings_has_to_be_told_to_whoever_waits_for_it(EventID what, string label, bool closes, int wrong)
    {
        var match = new SceneObject("Match").AddComponent<LevelController>(static match => match.Enabled = false);
        match.gameState = GameState.gameEnd;
        screen.Object.Name = label;
        book.Follow();
        bank.Pay(what, 73);
        if (closes) book.Closes(cut: false);
        match.Object.Destroy();
        Frames(0.1);
        Rest();
        Assert.Equal(wrong, faults.Count);
    }

    [Theory]
    [InlineData(50, false)]
    [InlineData(0, true)]
    public void What_a_card_promises_has_to_come(int comes, bool isWrong)
    {
        if (comes > 0) bank.Pay(comes);
        ChestController.instance!.ShowUnlockPopup(new DailyReward(cash: 50));
        for (var looks = 1; looks < 60; looks++)
        {
            Frames(0.1);
            book.Follow();
            if (looks % 8 > 0) continue;
            World.Input.Push(InputEvent.Press(Key.Space));
            World.Input.Push(InputEvent.Release(Key.Space));
        }
        Rest();
        Assert.Empty(faults);
        book.Begin(World, bank, faults.Add); // another evening
        Rest();
        Assert.Equal(isWrong ? ["+50 was promised, and never came"] : [], faults);
    }

    [Fact]
    public void Money_that_the_statement_lacks_is_told()
    {
        bank.File!.Currency!.Cash += 7;
        Rest();
        Assert.Contains("its statement comes to", Assert.Single(faults));
    }

    /// <summary>The menu shows what he has.</summary>
    private void Rest()
    {
        DataManager.Instance.CurrentDataProvider!.OnUserUpdated.Invoke();
        Frames(4);
        book.AtRest();
    }

    /// <summary>An office that does as it likes.</summary>
    private sealed class Bank : IOfficeFile
    {
        private readonly Queue<Payment> payments = new();
        private int requests;

        public User? File { get; set; }

        public void Pay(int cash) => Pay(EventID.IAPSuccess, cash);

        public void Pay(EventID what, params int[] sums)
        {
            requests++;
            foreach (var cash in sums)
            {
                payments.Enqueue(new Payment(File!.Id, requests, what, cash, 0));
                File.Currency!.Cash += cash;
            }
        }

        User? IOfficeFile.Find(int id) => File;
        bool IOfficeFile.TryTakePayment([NotNullWhen(true)] out Payment? payment) => payments.TryDequeue(out payment);
    }
}

/// <summary>Whoever reads a price knows it.</summary>
public sealed class WrittenSumTests
{
    public static TheoryData<string, int, int> Prices => new()
    {
        { "1,240", 1240, 1241 }, { "+50 CASH", 50, 51 }, { "STAKE: 5", 5, 4 }, { "12.35 K", 12_345, 12_500 }, { "12 K", 12_999, 13_000 }, { "1.5 M", 1_512_000, 1_700_000 }, { "5 KICKS", 5, 5000 },
    };

    [Theory]
    [MemberData(nameof(Prices))]
    public void A_written_sum_means_what_people_take_it_for(string text, int meant, int another)
    {
        var sum = Assert.Single(WrittenSum.In(text));
        Assert.True(sum.Means(meant));
        Assert.False(sum.Means(another));
    }
}
