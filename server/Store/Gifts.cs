namespace Server;

/// <summary>
/// The free rewards of each day: a daily gift, four gifts for watching adverts, and a pack. The daily gifts are a series, which continues
/// after a missed day.
/// </summary>
public sealed class Gifts(RequestContext context)
{
    private bool HasDailyGift => context.Progress.GiftDay < context.Time.Day;

    /// <summary>True if the user can still get one of today's gifts for watching adverts.</summary>
    public bool HasFreeGift => context.Today.FreeGifts < context.Catalogue.FreeGifts.Length;

    /// <summary>True if the user can still get today's free pack.</summary>
    public bool HasFreePack => !context.Today.FreePackTaken;

    public UserDailyGift Daily => new()
    {
        UserId = context.Id, DailyGiftLevel = context.Progress.GiftsClaimed,
        RemainingTime = HasDailyGift ? 0 : context.Time.SecondsUntilEndOf(context.Progress.GiftDay),
        FreePackAvailable = HasFreePack,
    };

    public UserFreeGifts Free => new()
    {
        UserId = context.Id, FreeGiftLevel = context.Today.FreeGifts, RemainingTime = context.Time.SecondsUntilEndOf(context.Today.Day),
    };

    public void ClaimDaily()
    {
        if (!HasDailyGift) return;
        var gifts = context.Catalogue.DailyGifts;
        var gift = gifts[context.Progress.GiftsClaimed % gifts.Length];
        context.Progress.GiftDay = context.Time.Day;
        context.Progress.GiftsClaimed++;
        context.Wallet.Add(gift.RewardCash, gift.RewardCoins);
        if (gift.RewardChestId > 0) context.Packs.Open(context.Catalogue.Chest(gift.RewardChestId));
        (Kind Kind, Item Item)? last = null;
        for (var i = 0; i < gift.RewardRandomGearQuantity; i++)
            if (context.Collection.DrawGear(gift.RewardRandomGearRarity) is { } gear)
            {
                context.Store.Give(gear.Kind, gear.Item, 1);
                last = gear;
            }
        context.Notify(NotificationType.DailyGiftBoxOpened, string.Join(',', gift.RewardCash, gift.RewardCoins, gift.RewardChestId,
            gift.RewardRandomGearQuantity, gift.RewardRandomGearRarity, last?.Item.Id ?? 0, (int)(last?.Kind ?? 0)));
    }

    public void ClaimFree()
    {
        if (!HasFreeGift) return;
        var gift = context.Catalogue.FreeGifts[context.Today.FreeGifts++];
        context.Wallet.Add(gift.RewardCash, gift.RewardCoins);
        if (gift.RewardChestId > 0) context.Packs.Open(context.Catalogue.Chest(gift.RewardChestId));
    }

    /// <summary>
    /// Opens the day's free pack, which also contains a new item. If the user has everything, it contains the cards and coins for a
    /// player's next level instead.
    /// </summary>
    public void OpenFreePack()
    {
        if (!HasFreePack) return;
        context.Today.FreePackTaken = true;
        var pack = context.Catalogue.Chest("Rookie");
        context.Packs.Open(pack);
        if (context.Collection.DrawNew() is { } found) context.Packs.Give(pack, found.Kind, found.Item);
        else GiveCardsForNextLevel(pack);
    }

    private void GiveCardsForNextLevel(Chest pack)
    {
        var nearest = (from card in context.Owned(Kind.Player)
                       let player = context.Catalogue.FindItem(Kind.Player, card.ItemId)
                       let step = context.Squad.NextLevel(player)
                       where step is not null
                       orderby step.Quantity - card.Quantity
                       select (player, step, cards: step.Quantity - card.Quantity)).FirstOrDefault();
        if (nearest.player is null) return;
        if (nearest.cards > 0) context.Packs.Give(pack, Kind.Player, nearest.player, nearest.cards);
        if (nearest.step.Cost > context.Money.Coins) context.Packs.GiveMoney(pack, Kind.Coins, nearest.step.Cost - context.Money.Coins);
    }

    /// <summary>
    /// Opens the pack that new users get after the tutorial. The game may request it again after an interruption. Then the contents are
    /// sent, but not given again.
    /// </summary>
    public void OpenWelcomePack()
    {
        var isNew = !context.Progress.WelcomePackTaken;
        context.Progress.WelcomePackTaken = true;
        foreach (var item in context.Rules.Starter.WelcomePack)
        {
            var kind = item.Kind;
            if (isNew) context.Store.Give(kind, context.Catalogue.FindItem(kind, item.ShortCode), item.Quantity);
            context.SendRecord("StarterPackItem", item);
        }
    }
}
