namespace FumbleStar;

/// <summary>The match against a friend, as the server runs it: it keeps score and clock, and both sides ask for them again and again.</summary>
public sealed class CurrentSocialMatch : Singleton<CurrentSocialMatch>
{
    private const float AskInterval = 2;            // real seconds
    private const float TicksOfASecond = 10_000_000; // the server's times are counts of those

    public int userScore, opponentScore;
    public bool matchStarted;
    public float matchTimeRemaining; // seconds

    private float sinceAsked;

    /// <summary>As the server last told it.</summary>
    public SocialMatchStatus? matchStatus
    {
        get;
        set
        {
            field = value;
            if (value is not null) Take(value);
        }
    }

    private void Take(SocialMatchStatus status)
    {
        var (touchdown, fieldGoal) = CurrentGame.PointsIn(GameType.Social);
        var (a, b) = (touchdown * status.A1Score + fieldGoal * status.A2Score, touchdown * status.B1Score + fieldGoal * status.B2Score);
        var isA = CurrentUser.Instance.user?.Id != status.UserBId;
        var before = (userScore, opponentScore);
        (userScore, opponentScore) = isA ? (a, b) : (b, a);
        matchTimeRemaining = MathF.Max(0, (status.EndTime - status.CurrentTime) / TicksOfASecond);
        matchStarted = status.StartTime > 0 && status.CurrentTime >= status.StartTime && matchTimeRemaining > 0;
        if (matchStarted && before != (userScore, opponentScore)) Orvane.Audio.AudioManager.instance?.PlayFromCollection("scoreNotice");
    }

    protected override void OnFrame()
    {
        if (!matchStarted) return;
        matchTimeRemaining = MathF.Max(0, matchTimeRemaining - Clock.RealDelta);
        if ((sinceAsked += Clock.RealDelta) < AskInterval) return;
        sinceAsked = 0;
        DataManager.Instance.CurrentSocialMatch_OnSocialMatchStatusRequest();
    }

    public void MatchEnded()
    {
        matchStarted = false;
        DataManager.Instance.CurrentSocialMatch_OnSocialMatchEnding();
    }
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
