using Desktop;
using Engine;
using FumbleStar;
using Server;
using Kind = FumbleStar.Bundle.BundleItemType;

namespace Tests;

/// <summary>Contents, prices and waiting times of packs, and the store's daily deals.</summary>
public sealed class PackTests : IDisposable
{
    private readonly TemporaryFolder folder = new();
    private readonly Database database;

    public PackTests() => database = new Database(folder.Path);

    public void Dispose()
    {
        database.Dispose();
        folder.Dispose();
    }

    private static IEnumerable<DailyDeal> NewDeals(RequestContext context)
    {
        context.Today.HasDeals = false;
        context.DailyDeals.DrawIfNewDay();
        return context.Deals;
    }

    [Fact]
    public void Packs_contain_items_with_the_odds_that_the_game_states()
    {
        foreach (var result in PackOddsCheck.Run(400))
        {
            var wrong = string.Join("; ", result.Shares.Where(static share => !share.Fits));
            Assert.True(result.Fits, $"{result.Pack}: {result.Broken} broken; {wrong}");
        }
    }

    [Fact]
    public void Only_money_is_sold_to_users_who_have_everything()
    {
        var context = database.OpenUser();
        NewUserSetup.SetUp(context);
        RichestUser.Create(context);
        Kind[] money = [Kind.Cash, Kind.Coins, Kind.DoubleCash];
        var sold = context.Catalogue.Bundles.Where(bundle => IsPaid(() => context.Store.Buy(Kind.Chest, bundle.ShortCode))).ToList();
        Assert.NotEmpty(sold);
        Assert.All(sold.SelectMany(context.Catalogue.ItemsIn), item => Assert.Contains(item.Kind, money));
        Assert.All(NewDeals(context).Where(static deal => deal.Cost > 0), deal => Assert.Contains(deal.Kind, money));
        foreach (var team in context.TeamRows) team.TeamLevel = 1; // their players have the best stats all the same
        Assert.All(context.Catalogue.Teams, team => Assert.False(IsPaid(() => context.Teams.Upgrade(team.ShortCode, null))));
        foreach (var player in context.Catalogue.ItemsOf(Kind.Player))
            Assert.False(IsPaid(() => context.Squad.Train(player.Id, null)) || IsPaid(() => context.Squad.Upgrade(player.ShortCode, null)));

        bool IsPaid(Action buy)
        {
            var before = context.Payments.Count;
            buy();
            return context.Payments.Count > before;
        }
    }

    [Fact]
    public void Championships_skip_the_draft_if_the_user_needs_none_of_the_players()
    {
        var context = database.OpenUser();
        NewUserSetup.SetUp(context);
        RichestUser.Create(context);
        var run = context.ChampionshipRows.Single(static run => run.Active);
        var stages = context.Catalogue.ChampionshipStages.Where(stage => stage.ChampionshipId == run.ChampionshipId).ToList();
        Assert.Contains(stages, static stage => (StageType)stage.StageType == StageType.Draft);
        for (var stage = 0; stage < stages.Count; stage++)
        {
            context.Championships.Record(new MatchResult(Outcome.Win));
            context.Championships.Continue([-1], shownHours: null); // collects a prize
        }
        Assert.False(run.Active);
    }

    /// <summary>After a year of play, many of the user's players have reached the highest level.</summary>
    [Fact]
    public void Packs_hold_cards_of_players_who_can_still_improve_or_cash_if_none_can()
    {
        var context = database.OpenUser();
        context.Stats.UserLevel = context.Catalogue.UserLevels.Max(static level => level.Level);
        context.Collection.GiveAll();
        var players = context.Collection.AvailableItems(Kind.Player).ToList();
        Assert.Contains(players, static player => player.UnlockGames > 0); // joined after a number of matches
        var highest = context.Catalogue.PlayerLevels.Max(static step => step.Level);
        foreach (var player in players) context.Squad.Find(player.Id)!.TrainingLevel = highest;
        var last = players.Find(static player => player.Rarity == 1)!;
        context.Squad.Find(last.Id)!.TrainingLevel = 1;
        Assert.All(Cards(), card => Assert.Equal(card.ShortCode == last.ShortCode, card.Converted == 0));
        Assert.All(Cards(), card =>
        {
            var rarity = context.Catalogue.FindItem(Kind.Player, card.ShortCode)!.Rarity;
            Assert.Equal(rarity == 1, card.ShortCode == last.ShortCode);
        });
        var offered = NewDeals(context).First(deal => deal.ItemId == last.Id);

        context.Squad.Find(last.Id)!.TrainingLevel = highest;
        context.Wallet.Add(offered.Cost);
        context.Store.Buy(Kind.DailyDeal, $"{offered.Index}");
        Assert.Equal(0, offered.ClaimedAt); // A card without any use is not sold.
        Assert.All(Cards(), static card => Assert.NotEqual(0, card.Converted));
        Assert.DoesNotContain(NewDeals(context), static deal => deal.Kind == Kind.Player);

        List<UserChestItem> Cards()
        {
            context.LatestPack.Clear();
            context.Owned(Kind.Player).First(card => card.ItemId == last.Id).Quantity = 0;
            for (var pack = 0; pack < 5; pack++) context.Packs.Open(context.Catalogue.Chest("Elite"));
            return [.. context.LatestPack.Where(static item => item.Kind == Kind.Player)];
        }
    }

    /// <summary>Items of the user's own level are the newest ones. Those of higher levels can't be bought yet.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    public void Daily_deals_offer_kit_up_to_the_users_level_below_its_usual_price(int level)
    {
        var context = database.OpenUser();
        context.Stats.UserLevel = level;
        context.Collection.GiveStarters();
        var offers = Enumerable.Range(0, 60).SelectMany(_ => NewDeals(context)).Where(static deal => deal.Kind != Kind.Player)
            .Select(deal => (Deal: deal, Item: context.Catalogue.FindItem(deal.Kind, deal.ItemId)!))
            .Where(static offer => offer.Item is not null).ToList();
        Assert.Equal(level, offers.Max(static offer => offer.Item.UnlockLevel));
        Assert.DoesNotContain(offers, static offer => offer.Deal.Cost <= 0 || offer.Deal.Cost >= UsualPrice(offer));

        static int UsualPrice((DailyDeal Deal, Item Item) offer) =>
            offer.Deal.Currency == (int)Bundle.BundleCurrency.Coins ? offer.Item.UnlockCoins : offer.Item.UnlockCash;
    }

    /// <summary>From 2038 on, the seconds since 1970 exceed 32 bits.</summary>
    [Fact]
    public void Packs_and_deals_still_work_after_2038()
    {
        var context = database.OpenUser(now: 2_200_000_000);
        context.Packs.PutInSlot(context.Catalogue.Chest("Elite"));
        context.Packs.StartUnlocking(context.Chests.Single().Id);
        Assert.True(context.Packs.PacksToSend.Single() is { UnlockStartedAt: > 0 } pack && pack.UnlockSecondsLeft == pack.UnlockSeconds);
        context.Collection.GiveStarters();
        context.DailyDeals.DrawIfNewDay();
        Assert.All(context.Deals, static deal => Assert.Equal(2_200_000_000, deal.GeneratedAt));
    }

    [Theory]
    [InlineData(2 * 3600 + 31 * 60, "3H")]
    [InlineData(2 * 3600 + 30 * 60, "2H")]
    [InlineData(25 * 3600, "25H")]
    [InlineData(49 * 60 + 59, "49M")]
    [InlineData(4.5, "4S")]
    public void A_packs_remaining_time_is_rounded_to_one_unit(double seconds, string shown) =>
        Assert.Equal(shown, UserChestController.ToShortText(TimeSpan.FromSeconds(seconds)));

    /// <summary>Prices of a pack that costs 100 at first and takes two hours.</summary>
    [Theory]
    [InlineData(3600, 50)]
    [InlineData(5399, 75)]
    [InlineData(10, 1)]
    [InlineData(double.PositiveInfinity, 100)]
    public void The_price_to_open_a_pack_falls_with_its_remaining_time(double seconds, int price) =>
        Assert.Equal(price, new UserChest { UnlockMaxPrice = 100, UnlockSeconds = 7200 }.PriceToOpen(seconds));
}
