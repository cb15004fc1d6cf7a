namespace FumbleStar;

/// <summary>The opponent of the next match, or of the next match between friends.</summary>
public sealed class Opponent
{
    private Team? ownTeam;

    public int UserId;
    public string SocialId = "", DisplayName = "", Flag = "";
    public int ActiveTeam;
    public string FirstName = "", SecondName = "";
    public int IconIndex, TeamLevel;

    /// <summary>
    /// The opponent's team. The setter marks the team and its players as the opponent's. So teams of the catalogue or the user must be
    /// copied first.
    /// </summary>
    public Team? team
    {
        get => ownTeam;
        set
        {
            ownTeam = value;
            if (value is null) return;
            value.ofOpponent = true;
            foreach (var player in value.players) player.ofOpponent = true;
        }
    }
}

/// <summary>A user's name and flag.</summary>
public sealed class UserName
{
    public string DisplayName = "", Flag = "", SocialId = "";
}

/// <summary>A friend on the users' leaderboard.</summary>
public sealed class SocialUser
{
    public string SocialId = "", SocialDisplayName = "";
    public int Rating; // team rating, by which the leaderboard is sorted
}

/// <summary>
/// State of a match between users A and B. A1Score and B1Score are numbers of touchdowns, A2Score and B2Score of field goals.
/// </summary>
public sealed class SocialMatchStatus
{
    public enum State { None = 0, Agreed = 1, Running = 2, Over = 3 }

    public int Id, LevelId, UserAId, UserBId;
    public string UserAName = "", UserBName = "";
    public int A1Score, A2Score, B1Score, B2Score;
    public int MatchState; // value of enum State
    public long CurrentTime, ServerTime, StartTime, EndTime; // file times: units of 100 nanoseconds since 1601
}
