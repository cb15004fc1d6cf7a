namespace FumbleStar;

/// <summary>Checks the connection to the server regularly, and raises events when it is lost or back.</summary>
public sealed partial class GameServerDataProvider
{
    /// <summary>
    /// Real seconds between connection checks: WorkingSeconds while the server answers, FailedSeconds after a failure, and FirstSeconds
    /// before the server's first answer.
    /// </summary>
    private const int WorkingSeconds = 8, FailedSeconds = 6, FirstSeconds = 1;

    private const int LoginSeconds = 20; // seconds until the first login counts as failed
    private const int LoginSteps = 5;    // number of status texts shown during a slow first login
    private const int FailuresUntilOffline = 4;

    private int failedConnectionChecks;
    private bool hasAnswered;

    /// <summary>Starts the connection checks. Returns false if no server is configured.</summary>
    public override bool Initialize()
    {
        if (overrideServerURL == "" && !RemoteConfig.HasServer) return false;
        (LoggingIn, IsAvailable) = (false, false);
        Serve();
        StartRoutine(CheckConnection());
        StartRoutine(WatchLogin());
        return true;
    }

    /// <summary>
    /// Checks the connection again and again. Each check waits for the previous answer, so that a slow server doesn't get several at once.
    /// </summary>
    private IEnumerator<Wait> CheckConnection()
    {
        while (true)
        {
            var answered = false;
            StartRoutine(GetURL(CheckURL, answer =>
            {
                answered = true;
                OnCheckAnswered(answer);
            }));
            yield return Wait.For(() => answered);
            yield return Wait.RealSeconds(IsAvailable ? WorkingSeconds : hasAnswered ? FailedSeconds : FirstSeconds);
        }
    }

    private void OnCheckAnswered(string answer)
    {
        if (answer == CheckResult)
        {
            failedConnectionChecks = 0;
            IsAvailable = hasAnswered = true;
            OnGoneOffline.Invoke(true);
            if (!LoggedIn && !LoggingIn && !isAway && !changingAccount && !DataManager.Instance.OfflineMode) LoginManager();
            return;
        }
        if (IsError(answer) && !answer.Contains("503 Service Unavailable")) // A server that answers 503 is only busy.
        {
            LogDebug($"CheckConnection: {answer}");
            UpdateStatus(showErrorMessagesInStatus ? $"Server error:{answer}" : "Server error! Attempting reconnection...");
            IsAvailable = false;
            failedLogins = 0; // While there is no connection, it isn't known whether the server refuses logins.
            OnConnectionFailed.Invoke(this, new DataEventArgs());
        }
        if (IsAvailable) return;
        LoggedIn = false;
        var isOffline = ++failedConnectionChecks >= FailuresUntilOffline;
        UpdateStatus(isOffline ? "No connection to server." : "Connecting to server...");
        if (failedConnectionChecks % FailuresUntilOffline == 0) RemoteConfig.RestartOwnServer?.Invoke();
        if (isOffline) OnGoneOffline.Invoke(false);
    }

    /// <summary>
    /// Shows the status of the first login. Reports a failure after <see cref="LoginSeconds"/>, even if the server hasn't refused it.
    /// </summary>
    private IEnumerator<Wait> WatchLogin()
    {
        for (var step = 0; step < LoginSteps; step++)
        {
            yield return Wait.Seconds((float)LoginSeconds / LoginSteps);
            var isLoggedIn = userId != 0; // the user's id is 0 until the first login has succeeded
            UpdateStatus(isLoggedIn ? "Loading..." : "Still logging in...");
            if (isLoggedIn) yield break;
        }
        UpdateStatus(IsAvailable
            ? "Server busy! Please come back soon..."
            : "Failed to connect! Please check your connection and try again...");
        if (!IsAvailable) OnGoneOffline.Invoke(false);
    }
}
