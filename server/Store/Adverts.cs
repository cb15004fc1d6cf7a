namespace Server;

/// <summary>
/// Adverts that the user can watch for a reward. The server permits each before it starts, and pays once when it has ended.
/// </summary>
public sealed class Adverts(RequestContext context)
{
    private readonly Rules.AdvertRules rules = context.Rules.Advert;

    public UserClips AdvertsToSend => new()
    {
        UserId = context.Id, Kinds = [.. Enum.GetValues<AdType>().Where(CanWatch).Select(static type => (int)type)],
    };

    public void Permit(AdType type)
    {
        if (!CanWatch(type)) return;
        context.Progress.PermittedClip = type;
        context.Notify(NotificationType.ShowAd, string.Join(',', (int)type, type switch
        {
            AdType.FreeCash => rules.FreeCash,
            AdType.DoubleCash => context.Progress.LastMatchCash,
            _ => 0,
        }, 0));
    }

    public void PayFor(AdType type)
    {
        if (type == 0 || context.Progress.PermittedClip != type) return;
        context.Progress.PermittedClip = 0;
        switch (type)
        {
            case AdType.FreeCash:
                context.Today.CashClips++;
                context.Wallet.Add(rules.FreeCash);
                var balance = context.Wallet.ShownBalance;
                context.Notify(NotificationType.BalanceChange,
                    $"{(int)BalanceChangeOrigin.StoreFreeCoins},{balance.Cash},{balance.Coins}");
                break;
            case AdType.DoubleCash:
                context.Today.DoublingClips++;
                context.LeaguePromotion.PayReward(context.Progress.LastMatchCash, 0); // only league results offer this advert
                context.Progress.LastMatchCash = 0;
                break;
            case AdType.FreeItem:
                context.Today.ItemClips++;
                if (context.Packs.DrawCard("Rookie") is { } player) context.Collection.GiveOutsidePack(Kind.Player, player);
                break;
        }
    }

    /// <summary>Withdraws the permission after an advert has failed or was skipped.</summary>
    public void WithdrawPermission() => context.Progress.PermittedClip = 0;

    private bool CanWatch(AdType type) => type switch
    {
        AdType.FreeCash => context.Today.CashClips < rules.FreeCashADay,
        AdType.DoubleCash => context.Today.DoublingClips < rules.DoubledMatchesADay && context.Progress.LastMatchCash > 0,
        AdType.FreeItem => context.Today.ItemClips < rules.FreeItemsADay,
        AdType.FreeGift => context.Gifts.HasFreeGift,
        AdType.DailyPack => context.Gifts.HasFreePack,
        AdType.Forced or AdType.SpeedUp => true,
        _ => false,
    };
}
