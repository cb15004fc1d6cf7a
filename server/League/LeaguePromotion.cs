namespace Server;

/// <summary>
/// Promotion by league points, which never fall. A user with enough points is promoted at once, with a reward if the league is new to the
/// user. Between two leagues there are four milestones, each with a reward that is given once.
/// </summary>
public sealed class LeaguePromotion(RequestContext context)
{
    private League[] Leagues => context.Catalogue.Leagues;

    /// <summary>Records the result of a league match.</summary>
    public void Record(MatchResult result)
    {
        var (stats, season, rules) = (context.Stats, context.League, context.Rules.Match);
        stats.LeagueGames++;
        context.Count(Goal.Condition.PlayLeagueGames, 1);
        season.PointsFor += result.Points;
        season.PointsAgainst += result.OpponentPoints;
        season.Touchdowns += result.Touchdowns;
        season.FieldGoals += result.FieldGoals;
        if (result.OpponentPoints == 0 && result.Outcome != Outcome.Defeat) // A match left early counts as a defeat by 0 to 0.
        {
            stats.LeagueCleanSheets++;
            season.CleanSheets++;
        }
        stats.LeagueWinStreak = result.Outcome == Outcome.Win ? stats.LeagueWinStreak + 1 : 0;
        var points = 0;
        switch (result.Outcome)
        {
            case Outcome.Win: stats.LeagueWins++; season.Wins++; points = rules.WinTrophies; break;
            case Outcome.Draw: stats.LeagueDraws++; season.Draws++; points = rules.DrawTrophies; break;
            default: stats.LeagueLosses++; season.Losses++; break;
        }
        stats.MiniGameWaits |= season.MiniGameAvailable();
        season.SeasonTrophies = season.Trophies = season.SeasonTrophies + points;
        context.Leaderboards.RecordSeason(season);
        stats.LeaguePoints += points;
        PromoteByPoints();
    }

    /// <summary>Gives the rewards of all milestones that the user has reached with the latest match.</summary>
    /// <param name="pay">The pay for the match. Cash and coins of the rewards are added to it.</param>
    public void GiveMilestoneRewards(UserMatchStats pay)
    {
        var reached = Milestones().Skip(context.Progress.MarksReached)
            .TakeWhile(milestone => milestone.Points <= context.Stats.LeaguePoints).ToList();
        foreach (var (_, code) in reached)
        {
            context.Progress.MarksReached++;
            var bundle = context.Catalogue.Bundle(code)!;
            context.Store.Give(bundle, announce: true);
            var money = context.Catalogue.ItemsIn(bundle).ToLookup(static item => item.Kind, static item => item.Quantity);
            var cash = money[Kind.Cash].Sum();
            pay.MarkCash += cash;
            MatchPay.AddBonus(pay, cash);
            pay.BonusCoins += money[Kind.Coins].Sum();
        }
    }

    /// <summary>Pays a reward that counts as earned in the league, such as that of a season.</summary>
    public void PayReward(int cash, int coins)
    {
        context.Wallet.Add(cash, coins);
        context.League.Winnings += cash;
    }

    /// <summary>Moves the user up by this number of leagues, or down if it is negative. Also begins a new season.</summary>
    /// <returns>The reward of a league that is new to the user, else 0. The caller pays it and notifies the user.</returns>
    public (int Cash, int Coins) ChangeLeague(int steps)
    {
        var progress = context.Progress;
        progress.League = Math.Clamp(progress.League + steps, 0, Leagues.Length - 1);
        context.Season.Begin();
        if (progress.League <= progress.BestLeague) return default;
        progress.BestLeague = progress.League;
        progress.RecordNewItem();
        context.Achievements.Reach(Goal.Condition.ReachLeague, progress.League);
        return (Leagues[progress.League].CashReward, Leagues[progress.League].CoinReward);
    }

    private void PromoteByPoints()
    {
        var points = context.Stats.LeaguePoints;
        while (context.Progress.League + 1 < Leagues.Length && points >= Leagues[context.Progress.League + 1].EntryRequirement)
        {
            var (cash, coins) = ChangeLeague(1);
            PayReward(cash, coins);
            context.Notify(NotificationType.LeaguePromotion, $"{Leagues[context.Progress.League].Id},{cash},{coins}");
        }
        context.Achievements.Reach(Goal.Condition.LeaguePoints, points);
    }

    /// <summary>League points and reward of each milestone, from the lowest.</summary>
    private IEnumerable<(int Points, string Bundle)> Milestones() => Leagues.Zip(Leagues.Skip(1)).SelectMany(static pair =>
        pair.First.GetRewardRequirements(pair.Second.EntryRequirement, League.Milestones).Zip(pair.First.BundleRewards));
}
