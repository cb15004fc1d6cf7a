using FumbleStar;
using Server;
using Kind = FumbleStar.Bundle.BundleItemType;

namespace Tests;

/// <summary>
/// Gives a user of the local server everything that exists, at its highest level, with the longest names and the records of thousands of
/// matches. Shows whether all texts fit, and whether anything is still sold that has no effect.
/// </summary>
internal static class RichestUser
{
    private const int Money = 9_999_999, Cards = 1234, Matches = 4321;

    /// <summary>The longest words that the fields for names accept.</summary>
    private const string LongWord = "Mammothhammers", OtherLongWord = "Wigglesworthem";

    public static void Create(RequestContext context)
    {
        var (catalogue, stats) = (context.Catalogue, context.Stats);
        context.Account.ReachStage(User.IntroductionDone);
        context.Account.ChooseAdverts(1);
        context.Account.ChangeDisplayName($"{OtherLongWord} {LongWord}");
        context.Account.ChangeFlag("united-states-of-america");
        context.Experience.Gain(catalogue.UserLevels[^1].PreviousLevelXP + 1_234_567);
        context.Experience.LevelUp();
        context.OwedPacks.Clear();
        context.Collection.GiveAll();
        Upgrade(context);
        context.Teams.Choose(context.TeamRows.Last().TeamIndex);
        context.Teams.Rename(LongWord, OtherLongWord, 0);

        (stats.KOWins, stats.KOGames, stats.HighScore, stats.TournamentGames) = (Matches, 2 * Matches, 50, Matches);
        (stats.LeagueGames, stats.LeagueWins, stats.LeagueDraws, stats.LeagueLosses) = (2 * Matches, Matches, Matches / 2, Matches / 2);
        (stats.LeagueCleanSheets, stats.LeagueWinStreak, stats.LeaguePoints) = (1234, 123, 3 * Matches);
        (stats.Touchdowns, stats.FieldGoals, stats.Tackles, stats.Interceptions) = (45_678, 12_345, 123_456, 34_567);
        (stats.RushYards, stats.PassYards, stats.TouchdownBoxCounter) = (2_345_678, 1_234_567, Stats.TouchdownsForPack);
        foreach (var medal in catalogue.Achievements) context.Achievements.Reach((Goal.Condition)medal.GoalCondition, 2_345_678);
        context.LeaguePromotion.ChangeLeague(catalogue.Leagues.Length);
        context.Progress.MarksReached = int.MaxValue;
        var season = context.League;
        (season.Wins, season.Draws, season.Losses, season.SeasonTrophies) = (123, 45, 67, 414);
        (season.PointsFor, season.PointsAgainst, season.Touchdowns, season.FieldGoals) = (4567, 2345, 678, 234);
        (season.CleanSheets, season.Winnings) = (123, 2_345_678);
        foreach (var league in catalogue.Leagues)
        {
            season.LeagueId = league.Id;
            context.Leaderboards.RecordSeason(season);
        }
        foreach (var level in catalogue.Levels) context.HighScores.Add(new UserHighScore { LevelId = level.Id, HighScore = 50 });
        foreach (var cup in catalogue.Cups) context.CupTrophies.Add(new UserItem { ItemId = cup.Id });
        foreach (var championship in catalogue.Championships)
        {
            var run = new UserChampionship { ChampionshipId = championship.Id, Completed = true, Wins = 123, Winnings = 12_345 };
            context.ChampionshipRows.Add(run);
        }
        foreach (var game in catalogue.MiniGames) context.KickingGames.End(game.Id, game.MaxScore);
        while (context.Chests.Count() < UserChest.Slots) context.Packs.PutInSlot(catalogue.Chest("Elite"));
        context.Notifications.Clear();
        (context.Money.Cash, context.Money.Coins) = (Money, Money);
        context.Championships.Begin(catalogue.Championships[^1].Id);
    }

    /// <summary>Raises all players and teams to their highest level and best stats.</summary>
    private static void Upgrade(RequestContext context)
    {
        foreach (var team in context.TeamRows) team.TeamLevel = context.Catalogue.TeamLevels[^1].Level + 1;
        foreach (var cards in context.Owned(Kind.Player))
            (cards.Level, cards.Quantity) = (context.Catalogue.PlayerLevels.Max(static step => step.Level), Cards);
        foreach (var player in context.Players)
        {
            player.TrainingLevel = context.Catalogue.PlayerLevels.Max(static step => step.Level);
            context.Trainings.Add(new Training { PlayerId = player.PlayerId, Times = TrainingLevelSetting.HighestStat });
        }
        context.Ratings.Renew();
        context.Collection.UpdateCompletion();
    }
}
