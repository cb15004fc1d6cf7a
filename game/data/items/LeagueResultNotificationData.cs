namespace FumbleStar;

/// <summary>Change of the user's league at the end of a season. The server sends the numbers, telemetry the names.</summary>
public enum LeagueResultResult { LeagueSame = 0, LeaguePromotion = 1, LeagueDemotion = 2 }

/// <summary>The user's result and rewards at the end of a season.</summary>
/// <param name="Rank">1 for the first place; 0 for a promotion by points during a season.</param>
/// <param name="Tier">Tier of the league in which the user plays from now on. SubTier tells the leagues of a tier apart.</param>
/// <param name="NotificationId">The server pays when this notification is acknowledged.</param>
public sealed record LeagueResultNotificationData(int Rank, LeagueResultResult Result, int Trophies, int Tier, int SubTier,
    int CashReward, int CoinReward, int ChestReward, int ChestRewardQuantity, int NotificationId)
{
    /// <summary>Reads the server's notification; null if values are missing.</summary>
    public static LeagueResultNotificationData? From(UserNotification notification)
    {
        var numbers = notification.ReadNumbers();
        if (numbers is not [var rank, var result, var trophies, var tier, var subTier, var cash, var coins, var chest, var chests, ..])
            return null;
        return new LeagueResultNotificationData(rank, (LeagueResultResult)result, trophies, tier, subTier,
            cash, coins, chest, chests, notification.Id);
    }

    /// <summary>
    /// Reads the notification of a promotion by points. One match can bring two promotions, so each notification contains its own league
    /// and reward. Returns null if the league is unknown.
    /// </summary>
    public static LeagueResultNotificationData? ByPoints(UserNotification notification, User? user)
    {
        var numbers = notification.ReadNumbers();
        if ((ItemCollection.Instance.Leagues.ById(numbers[0]) ?? FumbleStar.League.Of(user)) is not { } reached) return null;
        var (cash, coins) = numbers is [_, var paidCash, var paidCoins, ..]
            ? (paidCash, paidCoins)
            : (reached.CashReward, reached.CoinReward);
        var trophies = user?.League?.Trophies ?? 0;
        return new LeagueResultNotificationData(0, LeagueResultResult.LeaguePromotion, trophies, reached.LeagueTier, reached.LeagueSubTier,
            cash, coins, 0, 0, notification.Id);
    }

    public League? League =>
        Array.Find(ItemCollection.Instance.Leagues, league => (league.LeagueTier, league.LeagueSubTier) == (Tier, SubTier));
}
