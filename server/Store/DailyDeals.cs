namespace Server;

/// <summary>
/// The store's six daily deals. Each is picked at random, by weight, from its own list of money, packs, cards or kit. If the user needs
/// nothing of the picked kind, the deal is cards or coins instead.
/// </summary>
public sealed class DailyDeals(RequestContext context)
{
    public IEnumerable<DailyDeal> DealsToSend
    {
        get
        {
            foreach (var deal in context.Deals) deal.RemainingTime = context.Time.SecondsUntilEndOf(context.Today.Day);
            return context.Deals;
        }
    }

    /// <param name="place">The deal's Index.</param>
    /// <param name="drawnAt">
    /// Time at which the deals that the game shows were created; null if unknown. Deals of an earlier day are not sold.
    /// </param>
    public void Buy(string place, long? drawnAt)
    {
        context.SendTables("DailyDeal"); // Sent even if nothing is sold, as the game may show old deals.
        var shown = context.Deals.FirstOrDefault(deal =>
            $"{deal.Index}" == place && deal.GeneratedAt == (drawnAt ?? deal.GeneratedAt));
        if (shown is not { ClaimedAt: 0 } deal) return;
        var (kind, item) = (deal.Kind, context.Catalogue.FindItem(deal.Kind, deal.ItemId));
        // The user may have got the item meanwhile.
        var isUseless = item is not null ? !context.Collection.HasUseFor(kind, item)
            : kind == Kind.Chest && deal.Cost > 0 && context.Stats.HasEverything;
        if (isUseless || !context.Wallet.PayWith(deal.Currency, deal.Cost)) return;
        context.Store.CountSale();
        deal.ClaimedAt = context.Time.ToGameTime(context.Time.Now);
        if (kind != Kind.Chest) context.Store.Give(kind, item, deal.Quantity);
        else context.Packs.GiveMany(context.Catalogue.Chest(deal.ItemId), deal.Quantity);
    }

    public void DrawIfNewDay()
    {
        if (context.Today.HasDeals) return;
        context.Today.HasDeals = true;
        context.Promotions.SendOffers(); // Promotions begin and end at the same hour as the daily deals.
        context.Deals.Clear();
        foreach (var place in context.Catalogue.DealPool.GroupBy(row => row.Index))
            context.Deals.Add(Draw(context.Random.PickByWeight([.. place.Where(IsUseful)], row => row.Weighting)));
    }

    private bool IsUseful(DealRow row) => row.Kind switch
    {
        Kind.Player => context.Collection.AvailableItems(Kind.Player)
            .Any(player => player.Rarity == row.Rarity && context.Collection.HasUseFor(Kind.Player, player)),
        Kind.Chest => row.CostEach == 0 || !context.Stats.HasEverything,
        _ => true,
    };

    private DailyDeal Draw(DealRow row)
    {
        var deal = new DailyDeal
        {
            Index = row.Index, GeneratedAt = context.Time.ToGameTime(context.Time.Now),
            ItemType = row.ItemType, ItemId = row.ItemId, Currency = row.Currency,
        };
        deal.Quantity = context.Random.Range(row.QuantityMin, row.QuantityMax + 1);
        deal.Cost = row.CostEach * deal.Quantity;
        if (row.Kind == Kind.Player)
            deal.ItemId = DrawPlayer(row.Rarity);
        else if (row.CostPercent > 0)
            return DrawKit(deal, row.Kind, row.CostPercent);
        return deal;
    }

    /// <summary>Picks a player for whom there is no other deal today, if ten random draws find one.</summary>
    private int DrawPlayer(int rarity)
    {
        const int mostAttempts = 10;
        for (var attempt = 1; ; attempt++)
        {
            var player = context.Collection.Draw(Kind.Player, rarity)?.Id ?? context.Owned(Kind.Player).First().ItemId;
            if (attempt == mostAttempts || !context.Deals.Any(deal => deal.Kind == Kind.Player && deal.ItemId == player)) return player;
        }
    }

    private DailyDeal DrawKit(DailyDeal deal, Kind kind, int percent)
    {
        var lacking = context.Catalogue.ItemsOf(kind)
            .Where(item => item is { UnlockGames: 0, UnlockWins: 0, HideFromUsers: false } && item.UnlockCash + item.UnlockCoins > 0)
            .Where(item => item.UnlockLevel <= context.Stats.UserLevel && context.Collection.Lacks(kind, item)).ToList();
        if (lacking.Count == 0) // If the user has all kit of this kind, offers cards, or coins if the user needs no cards.
        {
            var other = Draw(context.Catalogue.DealPool.First(row => row.Kind == Kind.Player && IsUseful(row) || row.Weighting == 0));
            other.Index = deal.Index;
            return other;
        }
        var item = context.Random.Pick(lacking);
        deal.ItemId = item.Id;
        (deal.Currency, deal.Cost) = item.UnlockCoins > 0
            ? ((int)Bundle.BundleCurrency.Coins, item.UnlockCoins * percent / 100)
            : ((int)Bundle.BundleCurrency.Cash, item.UnlockCash * percent / 100);
        return deal;
    }
}
