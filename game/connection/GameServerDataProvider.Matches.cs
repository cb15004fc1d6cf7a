namespace FumbleStar;

/// <summary>Reports matches to the server. Results are sent until they are answered, even after a restart of the game.</summary>
public sealed partial class GameServerDataProvider
{
    /// <summary>
    /// Real seconds until an unanswered result is sent again: at first FirstRepeat, then twice as long each time, up to LastRepeat.
    /// </summary>
    private const float FirstRepeat = 3, LastRepeat = 300;

    private bool gameInProgress, oldEndsSent;
    private int gameType, levelId, coinsFound; // data of the latest match
    private string[] latestEnd = []; // form fields of the latest result

    /// <summary>
    /// True if the server has confirmed the start of the running match. Only then do the scores in its answers belong to this match.
    /// </summary>
    internal bool CountsThisMatch { get; private set; }

    /// <summary>
    /// False while the answer to an earlier match's result is read. The pay in that answer must not be shown for the latest match.
    /// </summary>
    internal bool PaysLatestMatch { get; private set; } = true;

    private void AnnounceMatch(int gameType, int levelId)
    {
        // BeginMatch sets these values, too. But AbortMatch needs the type if a new user leaves before the match begins.
        (this.gameType, this.levelId, coinsFound) = (gameType, levelId, 0);
        SendEventLogData(EventID.GameType, gameType, levelId);
    }

    private void BeginMatch(int gameType, int levelId)
    {
        (gameInProgress, CountsThisMatch, this.gameType, this.levelId, coinsFound) = (true, false, gameType, levelId, 0);
        Post(Fields(EventID.MatchStart, $"{gameType}", $"{levelId}"), answer =>
        {
            ProcessAnswer(answer);
            CountsThisMatch = !IsError(answer);
        });
    }

    private void CountCoins(int type, int quantity)
    {
        coinsFound += quantity;
        SendEventLogData(EventID.CoinPickup, type, quantity);
    }

    /// <summary>
    /// Sends the result with all statistics, as the server may have missed earlier events. The server reads the numbers in "statistics" and
    /// in "counts" by position. Add new numbers only at the end, since results stored by an older version of the game are sent, too.
    /// </summary>
    private void EndMatch(int winner, TeamMatchStats stats)
    {
        gameInProgress = false;
        var statistics = new[] { stats.RushYards, stats.PassYards, stats.Tackles, stats.Interceptions }
            .SelectMany(pair => new[] { Text(pair.X), Text(pair.Y) });
        var counts = string.Join(',',
            (int)stats.Touchdowns.X, (int)stats.FieldGoals.X, (int)stats.Touchdowns.Y, (int)stats.FieldGoals.Y,
            coinsFound, gameType, levelId);
        SendEnd(EventID.MatchEnd, $"{winner}", string.Join(',', statistics), counts);
    }

    /// <summary>
    /// Sends the result of a match or kicking game. The result is stored until the server has answered, as users are paid for it.
    /// </summary>
    private void SendEnd(EventID id, params string[] values)
    {
        if (DataManager.Instance.OfflineMode) return; // Matches that are played offline aren't reported.
        string[] fields = [.. Fields(id, values)];
        UnconfirmedMatchEnds.Add(latestEnd = fields);
        SendUntilAnswered(fields);
    }

    private void SendUntilAnswered(string[] fields, float repeat = FirstRepeat) => Post([.. fields], answer =>
    {
        if (IsError(answer))
        {
            StartRoutine(SendLater(fields, repeat));
            return;
        }
        UnconfirmedMatchEnds.Remove(fields);
        // The server's answers now contain the scores of the match that has ended, even if the next match is running already.
        if (gameInProgress) CountsThisMatch = false;
        PaysLatestMatch = fields == latestEnd;
        ProcessAnswer(answer);
        PaysLatestMatch = true;
    });

    private IEnumerator<Wait> SendLater(string[] fields, float repeat)
    {
        yield return Wait.RealSeconds(repeat);
        yield return Wait.For(() => LoggedIn);
        if (IsFromThisUser(fields)) SendUntilAnswered(fields, MathF.Min(2 * repeat, LastRepeat)); // Another user may have logged in.
    }

    private bool IsFromThisUser(IReadOnlyList<string> fields) => fields[1] == $"{userId}";

    /// <summary>Sends the results that were still unanswered when the game was last closed.</summary>
    private void SendOldEnds()
    {
        if (oldEndsSent) return;
        oldEndsSent = true;
        foreach (var fields in UnconfirmedMatchEnds.All.Where(IsFromThisUser)) SendUntilAnswered(fields);
    }

    private void AbortMatch()
    {
        gameInProgress = false;
        // The type prevents a mix-up with an earlier match, in case the server has missed the start of this one.
        Send(EventID.MatchAborted, "-1", $"{gameType}");
    }
}
