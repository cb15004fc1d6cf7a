namespace Server;

/// <summary>
/// Leaderboards: the best seasons in each league, and the best knockout results. The entries of rivals are computed from the catalogue.
/// Their knockout wins grow with the days since the user's first login.
/// </summary>
public sealed class Leaderboards(RequestContext context)
{
    private const int SeasonsShown = 12, ScoresShown = 10;
    private const int ShortestSeason = 12, LongestSeason = 20; // fewest and most matches in a rival's best season
    private const float BestScoreByWins = 0.3f; // highest knockout score of a rival: 1 + BestScoreByWins × percentage of won matches
    private const int FirstKnockoutWins = 60; // upper limit for a rival's knockout wins on the user's first day
    private const float MostKnockoutWinsADay = 1.2f;

    private IReadOnlyList<Rival> Rivals => context.Catalogue.Rivals;
    private string FirstName => context.Account.FirstName;
    private string SecondName => context.Account.SecondName;

    // --- Seasons ---

    /// <summary>Stores the user's season, unless the user had a better one in that league.</summary>
    public void RecordSeason(UserLeague season)
    {
        var best = context.BestSeasons.FirstOrDefault(best => best.LeagueId == season.LeagueId)
            ?? context.BestSeasons.Add(new UserLeague { LeagueId = season.LeagueId });
        if (season.SeasonTrophies < best.SeasonTrophies) return;
        (best.SeasonTrophies, best.Wins, best.Draws, best.Losses) = (season.SeasonTrophies, season.Wins, season.Draws, season.Losses);
        (best.PointsFor, best.PointsAgainst, best.Touchdowns, best.FieldGoals, best.CleanSheets) =
            (season.PointsFor, season.PointsAgainst, season.Touchdowns, season.FieldGoals, season.CleanSheets);
    }

    public IEnumerable<LeaderboardLeagueIndex> LeagueIndex => context.Catalogue.Leagues.Select(league => new LeaderboardLeagueIndex
    {
        Id = league.Id, LeagueId = league.Id, LeagueShortCode = league.ShortCode, LeagueTableName = league.ShortCode,
    });

    /// <summary>
    /// Leaderboards of the best seasons, one for each league. If this request has brought the user a new best season, contains only the
    /// leaderboard of that league.
    /// </summary>
    public IEnumerable<JsonTableHeader> LeagueTables => context.Catalogue.Leagues
        .Where(league => !context.BestSeasons.Changed || HasNewBest(league))
        .Select(league => TableOf(league.ShortCode, SeasonsOf(league)));

    private bool HasNewBest(League league) => context.BestSeasons.RecordsToSend.Cast<UserLeague>().Any(best => best.LeagueId == league.Id);

    private IEnumerable<LeaderboardLeagueEntry> SeasonsOf(League league)
    {
        var place = Array.IndexOf(context.Catalogue.Leagues, league);
        var seasons = Rivals.OrderBy(rival => Math.Abs(context.Season.InitialLeague(rival) - place)).Take(SeasonsShown)
            .Select(rival => SeasonOf(rival, league));
        if (context.BestSeasons.FirstOrDefault(best => best.LeagueId == league.Id) is { } own) seasons = seasons.Append(SeasonOfUser(own));
        return seasons.OrderByDescending(season => season.Points).ThenByDescending(season => season.PointsDifference);
    }

    private static LeaderboardLeagueEntry SeasonOf(Rival rival, League league)
    {
        var random = new SeededRandom((ulong)(rival.Id * 1000 + league.Id));
        var matches = random.Range(ShortestSeason, LongestSeason + 1);
        var entry = new LeaderboardLeagueEntry
        {
            Id = rival.Id, UserId = rival.Id, DisplayName = rival.DisplayName,
            FirstName = rival.FirstName, SecondName = rival.SecondName, Flag = rival.Flag,
            Draws = random.Range(0, 3),
            TouchDowns = (int)(matches * random.Range(2.2f, 3.8f)), FieldGoals = (int)(matches * random.Range(0.2f, 1.4f)),
        };
        // In their best season, rivals lose only 33 to 90 % of the matches that they usually lose.
        entry.Losses = Math.Min(matches - entry.Draws, (int)(matches * (100 - rival.WinPercent) * random.Range(0.33f, 0.9f) / 100));
        entry.Wins = matches - entry.Draws - entry.Losses;
        entry.CleanSheets = (int)(entry.Wins * random.Range(0.05f, 0.4f));
        entry.PointsFor = MatchResult.Score(entry.TouchDowns, entry.FieldGoals);
        entry.PointsAgainst = (int)(matches * random.Range(6f, 12f));
        return AddTotals(entry);
    }

    private LeaderboardLeagueEntry SeasonOfUser(UserLeague best) => AddTotals(new LeaderboardLeagueEntry
    {
        Id = context.Id, UserId = context.Id, DisplayName = context.Account.DisplayName,
        FirstName = FirstName, SecondName = SecondName, Flag = context.Account.Flag,
        Wins = best.Wins, Draws = best.Draws, Losses = best.Losses, PointsFor = best.PointsFor, PointsAgainst = best.PointsAgainst,
        TouchDowns = best.Touchdowns, FieldGoals = best.FieldGoals, CleanSheets = best.CleanSheets,
    });

    /// <summary>Calculates the points, points difference and share of won matches from the entry's other fields.</summary>
    private static LeaderboardLeagueEntry AddTotals(LeaderboardLeagueEntry entry)
    {
        entry.Points = entry.Trophies = entry.Wins * 3 + entry.Draws;
        entry.PointsDifference = entry.PointsFor - entry.PointsAgainst;
        var matches = entry.Wins + entry.Draws + entry.Losses;
        entry.PCT = FormattableString.Invariant($"{(entry.Wins + entry.Draws / 2f) / Math.Max(1, matches):0.000}");
        return entry;
    }

    // --- Knockouts ---

    public IEnumerable<LeaderboardHighScore> HighScores => Records.OrderByDescending(record => record.HighScore);
    public IEnumerable<LeaderboardHighScore> KnockoutWins => Records.OrderByDescending(record => record.KOWins);

    private IEnumerable<LeaderboardHighScore> Records => Rivals
        .Select(rival => Record(rival, context.Catalogue.Levels.Max(level => ScoreOf(rival, level))))
        .Prepend(RecordOfUser(context.Stats.HighScore));

    private LeaderboardHighScore Record(Rival rival, int score)
    {
        var random = new SeededRandom((ulong)rival.Id);
        var days = context.Time.Day - context.Progress.FirstDay;
        var wins = random.Range(2, FirstKnockoutWins) + (int)(days * random.Range(0, MostKnockoutWinsADay));
        return new LeaderboardHighScore
        {
            Id = rival.Id, UserId = rival.Id, FirstName = rival.FirstName, SecondName = rival.SecondName, HighScore = score, KOWins = wins,
        };
    }

    private LeaderboardHighScore RecordOfUser(int score) => new()
    {
        Id = context.Id, UserId = context.Id, FirstName = FirstName, SecondName = SecondName, HighScore = score,
        KOWins = context.Stats.KOWins,
    };

    /// <summary>A rival's best score in a stadium. Some rivals have low scores everywhere, so that new users soon overtake them.</summary>
    private static int ScoreOf(Rival rival, Level level)
    {
        var skill = new SeededRandom((ulong)rival.Id).Range(0, BestScoreByWins);
        var luck = new SeededRandom((ulong)(rival.Id * 100 + level.Id)).Value;
        return 1 + (int)(rival.WinPercent * skill * luck);
    }

    // --- Knockouts of each stadium ---

    public IEnumerable<LeaderboardHighScoreIndex> StadiumIndex => context.Catalogue.Levels
        .Select(level => (level, scores: ScoresOf(level)))
        .Select(entry => new LeaderboardHighScoreIndex
        {
            Id = entry.level.Id, LevelId = entry.level.Id,
            LevelShortCode = entry.level.ShortCode, LeaderboardTableName = entry.level.ShortCode,
            ScoreHigh = entry.scores[0].HighScore, ScoreLow = entry.scores[^1].HighScore,
        });

    public IEnumerable<JsonTableHeader> StadiumTables =>
        context.Catalogue.Levels.Select(level => TableOf(level.ShortCode, ScoresOf(level)));

    private List<LeaderboardHighScore> ScoresOf(Level level)
    {
        var scores = Rivals.Select(rival => Record(rival, ScoreOf(rival, level)));
        if (context.HighScores.FirstOrDefault(own => own.LevelId == level.Id) is { } own)
            scores = scores.Prepend(RecordOfUser(own.HighScore));
        return [.. scores.OrderByDescending(record => record.HighScore).Take(ScoresShown)];
    }

    private static JsonTableHeader TableOf(string name, IEnumerable<object> rows) =>
        new() { TableName = name, Items = [.. rows.Select(row => JsonRecords.Write(row))] };
}
