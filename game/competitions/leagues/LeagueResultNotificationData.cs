namespace FumbleStar;

/// <summary>Where a season has led the user. The makers learn it by these names.</summary>
public enum LeagueResultResult { LeagueSame = 0, LeaguePromotion = 1, LeagueDemotion = 2 }

/// <summary>How a season has ended for the user.</summary>
/// <param name="Rank">1 is the first; 0 if points alone have led further, in the middle of a season.</param>
/// <param name="Tier">With SubTier, the league in which the user plays from now on.</param>
/// <param name="NotificationId">The server pays when it hears that this has been seen.</param>
public sealed record LeagueResultNotificationData(int Rank, LeagueResultResult Result, int Trophies, int Tier, int SubTier, int CashReward, int CoinReward, int ChestReward, int ChestRewardQuantity, int NotificationId)
{
    /// <summary>What the server's news say. None if they are cut short.</summary>
    public static LeagueResultNotificationData? From(UserNotification news) =>
        news.Numbers() is [var rank, var result, var trophies, var tier, var subTier, var cash, var coins, var chest, var chests, ..]
            ? new LeagueResultNotificationData(rank, (LeagueResultResult)result, trophies, tier, subTier, cash, coins, chest, chests, news.Id) : null;

    /// <summary>The user has reached the points for the next league. The news say which, since one match may lead through two, and what has been paid for that.</summary>
    public static LeagueResultNotificationData? ByPoints(UserNotification news, User? user)
    {
        var numbers = news.Numbers();
        if ((ItemCollection.Instance.Leagues.ById(numbers[0]) ?? FumbleStar.League.Of(user)) is not { } reached) return null;
        var (cash, coins) = numbers is [_, var paidCash, var paidCoins, ..] ? (paidCash, paidCoins) : (reached.CashReward, reached.CoinReward);
        return new LeagueResultNotificationData(0, LeagueResultResult.LeaguePromotion, user?.League?.Trophies ?? 0, reached.LeagueTier, reached.LeagueSubTier, cash, coins, 0, 0, news.Id);
    }

    public League? League => Array.Find(ItemCollection.Instance.Leagues, league => (league.LeagueTier, league.LeagueSubTier) == (Tier, SubTier));
}
