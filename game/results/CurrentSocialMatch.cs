namespace FumbleStar;

/// <summary>The match against a friend, as the server runs it.</summary>
public sealed class CurrentSocialMatch : Singleton<CurrentSocialMatch>
{
    public SocialMatchStatus? matchStatus; // as the server last told it
    public int userScore, opponentScore;
    public bool matchStarted;
    public float matchTimeRemaining; // seconds

    public void MatchEnded() => matchStarted = false;
}

/// <summary>What a server tells of a match between two users. Each side has a score for touchdowns and one for field goals.</summary>
public sealed class SocialMatchStatus
{
    public int Id, LevelId, UserAId, UserBId;
    public string UserAName = "", UserBName = "";
    public int A1Score, A2Score, B1Score, B2Score;
    public int MatchState;
    public long CurrentTime, ServerTime, StartTime, EndTime;
}
