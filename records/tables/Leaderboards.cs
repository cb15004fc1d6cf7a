namespace FumbleStar;

/// <summary>A user's best score and number of wins in knockouts.</summary>
public sealed class LeaderboardHighScore
{
    public int Id, UserId, Timestamp;
    public string FirstName = "", SecondName = "";
    public int HighScore, KOWins;
}

/// <summary>Index entry of a stadium's leaderboard: its table name, and its lowest and highest scores.</summary>
public sealed class LeaderboardHighScoreIndex
{
    public int Id, LevelId;
    public string LevelShortCode = "", LeaderboardTableName = "";
    public int ScoreLow, KOScoreLow, ScoreHigh, KOScoreHigh;
    public decimal PCTScoreLow, PCTScoreHigh;
}

public sealed class LeaderboardArcadeLevelTable
{
    public int LevelId;
    public string LevelShortCode = "", LevelTableName = "";
    public int ScoreLow, KOScoreLow, ScoreHigh, KOScoreHigh;
    public LeaderboardHighScore[] LeaderboardArcadeLevelEntries = [];
}

/// <summary>Row of a league's leaderboard: the result of one season.</summary>
public sealed class LeaderboardLeagueEntry
{
    public int Id, UserId, Timestamp;
    public string DisplayName = "", FirstName = "", SecondName = "", Flag = "";
    public int Trophies, Points, Wins, Draws, Losses;
    public string PCT = ""; // share of matches won, such as "0.833"; a draw counts as half a win
    public int PointsDifference, PointsFor, PointsAgainst, CleanSheets, TouchDowns, FieldGoals;
}

/// <summary>Index entry of a league's leaderboard: its table name, and its lowest and highest results.</summary>
public sealed class LeaderboardLeagueIndex
{
    public int Id, LeagueId;
    public string LeagueShortCode = "", LeagueTableName = "", PCTLow = "", PCTHigh = "";
    public int PointsDifferenceLow, PointsDifferenceHigh;
}

public sealed class LeaderboardLeagueTable
{
    public int LeagueId;
    public string LeagueShortCode = "", LeagueTableName = "";
    public int PointsDifferenceLow, PointsDifferenceHigh;
    public string PCTLow = "", PCTHigh = "";
    public LeaderboardLeagueEntry[] LeaderboardLeagueEntries = [];
}

/// <summary>A team's best results in league matches.</summary>
public sealed class LeaderboardLeague_HighScore
{
    public int Id, UserId, Timestamp;
    public string FirstName = "", SecondName = "";
    public int LeaguePoints;
    public string PCT = "";
}

/// <summary>The server's record of a match between friends. The game reads no fields of it.</summary>
public sealed class SocialMatchRecord;
