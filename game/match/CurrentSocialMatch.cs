namespace FumbleStar;

/// <summary>
/// Score and clock of a friendly match. The server keeps them for both users, and the game requests them regularly. Between two answers,
/// the clock runs locally.
/// </summary>
public sealed class CurrentSocialMatch : Singleton<CurrentSocialMatch>
{
    private const float RequestInterval = 2; // real seconds between two requests

    public int userScore, opponentScore;
    public bool matchStarted;
    public float matchTimeRemaining; // seconds left on the match's clock

    private float sinceRequest;
    // StartTime of the latest match about which the server has answered, and of the match before the present one
    private long latestStart, previousStart;

    /// <summary>Latest state from the server; null until it answers.</summary>
    public SocialMatchStatus? matchStatus
    {
        get;
        set
        {
            field = value;
            if (value is { StartTime: > 0 }) ApplyStatus(value);
        }
    }

    protected override void OnCreated()
    {
        Subscribe(GameplayController.OnGameStateChanged, StartClockWithPlay);
        Subscribe(DataManager.OnSocialMatchStatusReceived, status => matchStatus = status);
    }

    /// <summary>
    /// Challenges the user with this id to a friendly match. If that user accepts, the server sends the opponent's team and the stadium.
    /// </summary>
    public void Challenge(int opponent)
    {
        ResetMatch();
        DataManager.Instance.CurrentSocialMatch_OnSocialMatchRequest(opponent);
    }

    /// <summary>Accepts the challenge that the user has received.</summary>
    public void Accept()
    {
        ResetMatch();
        DataManager.Instance.CurrentSocialMatch_OnSocialMatchAccepted();
    }

    private void ResetMatch() => (userScore, opponentScore, matchStarted, previousStart) = (0, 0, false, latestStart);

    /// <summary>Sends a challenge or an acceptance, and loads the match when both users have agreed.</summary>
    internal void ArrangeMatch(ServerRequest request, Action send, Action? onAgreed = null, Action? onFailed = null)
    {
        matchStatus = null;
        request.Send(send, () => IsAgreed, () =>
        {
            onAgreed?.Invoke();
            GameSettings.Instance.SetRecord(FS2Settings.SOCIAL_LEVEL_KEY, ItemCollection.Instance.Levels.ById(matchStatus!.LevelId));
            LoadingManager.Instance.LoadSocialGame();
        }, onFailed);
    }

    private bool IsAgreed =>
        matchStatus?.MatchState == (int)SocialMatchStatus.State.Agreed && CurrentUser.Instance.user?.socialOpponent?.team is not null;

    /// <summary>Starts the clock at the first kick-off. Neither scores nor pauses stop it.</summary>
    private void StartClockWithPlay(GameState state)
    {
        if (matchStarted || state != GameState.playing || LevelController.instance is not { GameType: GameType.Social }) return;
        if (CurrentGame.Instance.SuddenDeath) return; // time is up already
        (matchStarted, matchTimeRemaining, sinceRequest) = (true, CurrentGame.Instance.MatchTime, 0);
        DataManager.Instance.CurrentSocialMatch_OnSocialMatchWaitingToStart();
        DataManager.Instance.CurrentSocialMatch_OnSocialMatchStarting();
    }

    private void ApplyStatus(SocialMatchStatus status)
    {
        if (status.StartTime == previousStart) return; // a late answer about the previous match, which would restore its score
        latestStart = status.StartTime;
        var (touchdown, fieldGoal) = CurrentGame.PointsIn(GameType.Social);
        var (a, b) = (touchdown * status.A1Score + fieldGoal * status.A2Score, touchdown * status.B1Score + fieldGoal * status.B2Score);
        var isA = CurrentUser.Instance.user?.Id != status.UserBId;
        var before = (userScore, opponentScore);
        (userScore, opponentScore) = isA ? (a, b) : (b, a);
        var timeLeft = MathF.Max(0, (status.EndTime - status.CurrentTime) / (float)TimeSpan.TicksPerSecond);
        matchTimeRemaining = matchStarted ? MathF.Min(matchTimeRemaining, timeLeft) : timeLeft; // a late answer must not set the clock back
        matchStarted = status.CurrentTime >= status.StartTime && matchTimeRemaining > 0;
        if (matchStarted && before != (userScore, opponentScore)) Orvane.Audio.AudioManager.instance?.PlayFromCollection("scoreNotice");
    }

    protected override void OnFrame()
    {
        if (!matchStarted) return;
        matchTimeRemaining = MathF.Max(0, matchTimeRemaining - Clock.RealDelta);
        if ((sinceRequest += Clock.RealDelta) < RequestInterval) return;
        sinceRequest = 0;
        DataManager.Instance.CurrentSocialMatch_OnSocialMatchStatusRequest();
    }

    public void MatchEnded()
    {
        matchStarted = false;
        DataManager.Instance.CurrentSocialMatch_OnSocialMatchEnding();
    }
}
