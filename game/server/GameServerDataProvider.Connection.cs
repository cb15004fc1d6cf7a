namespace FumbleStar;

/// <summary>Watches whether the server answers, and says so to whoever waits for it.</summary>
public sealed partial class GameServerDataProvider
{
    /// <summary>Real seconds until the next check. Until the server has answered for the first time, people look at a title and wait.</summary>
    private const int WorkingSeconds = 8, FailedSeconds = 6, FirstSeconds = 1;

    private const int LoginSeconds = 20, LoginSteps = 5; // after which it is said that something is wrong
    private const int FailuresUntilSaid = 4;

    private int failedConnectionChecks;
    private bool hasAnswered;

    /// <summary>Serves when there is a server at all, even if that one doesn't answer yet.</summary>
    public override bool Initialize()
    {
        if (overrideServerURL == "" && !RemoteConfig.HasServer) return false;
        (LoggingIn, IsAvailable) = (false, false);
        Serve();
        StartRoutine(CheckConnection());
        StartRoutine(WatchLogin());
        return true;
    }

    /// <summary>One check after the other, so that a slow server isn't asked again before it has answered.</summary>
    private IEnumerator<Wait> CheckConnection()
    {
        while (true)
        {
            var answered = false;
            StartRoutine(GetURL(CheckURL, answer =>
            {
                answered = true;
                Judge(answer);
            }));
            yield return Wait.For(() => answered);
            yield return Wait.RealSeconds(IsAvailable ? WorkingSeconds : hasAnswered ? FailedSeconds : FirstSeconds);
        }
    }

    private void Judge(string answer)
    {
        if (answer == CheckResult)
        {
            failedConnectionChecks = 0;
            IsAvailable = hasAnswered = true;
            OnGoneOffline.Invoke(true);
            if (!LoggedIn && !LoggingIn && !away && !changingAccount && !DataManager.Instance.OfflineMode) LoginManager();
            return;
        }
        if (IsError(answer) && !answer.Contains("503 Service Unavailable")) // That one is just busy.
        {
            Say($"CheckConnection: {answer}");
            UpdateStatus(showErrorMessagesInStatus ? $"Server error:{answer}" : "Server error! Attempting reconnection...");
            IsAvailable = false;
            OnConnectionFailed.Invoke(this, new DataEventArgs());
        }
        if (IsAvailable) return;
        LoggedIn = false;
        var hopeless = ++failedConnectionChecks >= FailuresUntilSaid;
        UpdateStatus(hopeless ? "No connection to server." : "Connecting to server...");
        if (hopeless) OnGoneOffline.Invoke(false);
    }

    /// <summary>Tells how the first login goes. Nobody waits longer than this for a server that doesn't even refuse.</summary>
    private IEnumerator<Wait> WatchLogin()
    {
        for (var step = 0; step < LoginSteps; step++)
        {
            yield return Wait.Seconds((float)LoginSeconds / LoginSteps);
            var known = userId != 0; // and if somebody has to log in again by now, the checks see to that
            UpdateStatus(known ? "Loading..." : "Still logging in...");
            if (known) yield break;
        }
        UpdateStatus(IsAvailable ? "Server busy! Please come back soon..." : "Failed to connect! Please check your connection and try again...");
        if (!IsAvailable) OnGoneOffline.Invoke(false);
    }
}
