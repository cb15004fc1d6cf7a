namespace FumbleStar;

/// <summary>
/// Reads the leaderboards of leagues and stadiums. The server sends them as a table in which each row is one leaderboard with a name. An
/// index table, sent earlier, contains the league or stadium for each name. Leaderboards that the index lacks are ignored.
/// </summary>
internal static class LeaderboardTables
{
    public const string OfLeagues = "LeaderboardLeagueTables", OfLevels = "LeaderboardLevelTables";

    /// <returns>True if any leaderboard was read.</returns>
    public static bool Read(string name, string[] rows)
    {
        var items = ItemCollection.Instance;
        return name switch
        {
            OfLeagues => Merge(ref items.LeaderboardLeagueTables,
                Read<LeaderboardLeagueTable>(rows, LeagueTable), static table => table.LeagueTableName),
            OfLevels => Merge(ref items.LeaderboardArcadeLevelHighScores,
                Read<LeaderboardArcadeLevelTable>(rows, LevelTable), static table => table.LevelTableName),
            _ => false,
        };
    }

    private static List<T> Read<T>(string[] rows, Func<JsonTableHeader, T?> table) =>
        [.. rows.Select(static row => JsonRecords.Read<JsonTableHeader>(row)).Select(table).OfType<T>()];

    private static LeaderboardLeagueTable? LeagueTable(JsonTableHeader envelope)
    {
        var index = Array.Find(ItemCollection.Instance.LeaderboardLeagueIndexes, index => index.LeagueTableName == envelope.TableName);
        return index is null ? null : new LeaderboardLeagueTable
        {
            LeagueId = index.LeagueId, LeagueShortCode = index.LeagueShortCode, LeagueTableName = index.LeagueTableName,
            PCTLow = index.PCTLow, PCTHigh = index.PCTHigh,
            PointsDifferenceLow = index.PointsDifferenceLow, PointsDifferenceHigh = index.PointsDifferenceHigh,
            LeaderboardLeagueEntries = Array.ConvertAll(envelope.Items, static row => JsonRecords.Read<LeaderboardLeagueEntry>(row)),
        };
    }

    private static LeaderboardArcadeLevelTable? LevelTable(JsonTableHeader envelope)
    {
        var indexes = ItemCollection.Instance.LeaderboardHighScoreIndexes;
        var index = Array.Find(indexes, index => index.LeaderboardTableName == envelope.TableName);
        return index is null ? null : new LeaderboardArcadeLevelTable
        {
            LevelId = index.LevelId, LevelShortCode = index.LevelShortCode, LevelTableName = index.LeaderboardTableName,
            ScoreLow = index.ScoreLow, KOScoreLow = index.KOScoreLow, ScoreHigh = index.ScoreHigh, KOScoreHigh = index.KOScoreHigh,
            LeaderboardArcadeLevelEntries = Array.ConvertAll(envelope.Items, static row => JsonRecords.Read<LeaderboardHighScore>(row)),
        };
    }

    /// <summary>Stores the leaderboards of the first answer. Later answers only replace leaderboards that exist already.</summary>
    private static bool Merge<T>(ref T[] held, List<T> tables, Func<T, string> name)
    {
        held = held.Length == 0 ? [.. tables] : Array.ConvertAll(held, old => tables.FindLast(table => name(table) == name(old)) ?? old);
        return tables.Count > 0;
    }
}
