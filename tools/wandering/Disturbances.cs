namespace Tools;

/// <summary>
/// Random disturbances. The server is slow, fails or restarts, or its answers get lost. Days pass, or the clock is set back. The window is
/// minimised, resized or loses the focus. Controllers are plugged in and out.
/// </summary>
internal sealed class Disturbances(SimulatedSession session, UserHabits habits, MatchBot match)
{
    private const string DeadAddress = "http://127.0.0.1:1/";

    // Probability, before each action, that time passes until shortly before the season or promotion on the screen ends.
    // Popups have the higher value, because users soon close them.
    private const float ScreenEndShare = 0.2f, PopupEndShare = 0.7f;
    private const float LateEndShare = 0.3f; // probability that the server is slow while a season or promotion ends

    public const double Hour = 3600, Day = 24 * Hour; // seconds

    private static readonly double[] timeJumps = [Hour, 5 * Hour, Day, Day, 3 * Day, 8 * Day];

    private const float LongOutageShare = 0.3f; // probability that a failed server can't be restarted for LongOutage
    private const double LongOutage = 5 * 60;   // seconds

    private readonly Action restartServer = RemoteConfig.RestartOwnServer!;
    private double serverReturnsAt = double.PositiveInfinity;

    /// <summary>
    /// Starts a random disturbance now and then. Restores the server when its disturbance has lasted long enough. Called before each
    /// action.
    /// </summary>
    public void Update()
    {
        if (session.Now > serverReturnsAt) RestoreServer();
        var isPopup = MiniMenuController.instance?.TopScreen is BundleOfferViewController;
        if (session.Random.NextBool(isPopup ? PopupEndShare : ScreenEndShare)) ApproachEnd();
        if (!session.Random.NextBool(habits.DisturbanceShare)) return;
        switch (session.Random.Range(0, 10))
        {
            case 0:
                DelayServer();
                break;
            case 1:
                StopServer();
                break;
            case 2:
                session.Connection.DropsAnswers = true;
                DisturbServer("the server's answers get lost");
                break;
            case 3:
                var passed = session.Random.NextBool(0.5f)
                    ? session.Random.Pick(timeJumps)
                    : TimedChanges.PickSecondsUntilChange(session.WallClock.GetUtcNow(), session.Random);
                session.LogAction($"{passed / Hour:0.##} hours pass");
                session.AdvanceClock(passed);
                break;
            case 4:
                MinimiseFor(session.Random.Pick([1, 90, 5 * Hour]));
                break;
            case 5:
                var away = session.Random.Pick([0.1, 1, 20]); // a match may begin meanwhile
                session.LogAction($"the window loses the focus for {away} seconds");
                session.World.FocusApplication(false);
                session.RunFor(away);
                session.World.FocusApplication(true);
                match.ReleaseAll(); // when the focus is lost, the game releases all held keys
                break;
            case 6:
                ToggleController(pad: session.Random.Range(0, 2));
                break;
            case 7:
                var back = session.Random.Pick([60, Hour, 5 * Hour]);
                session.LogAction($"the clock is set back by {back / Hour:0.##} hours");
                session.AdvanceClock(-back);
                break;
            case 8:
                session.LogAction("the server restarts");
                session.ServerWasDisturbed = true;
                restartServer();
                break;
            default:
                session.World.Screen = UserHabits.PickScreen(session.Random);
                session.LogAction($"the window is resized to {session.World.Screen}");
                session.RunFor(1 / 30.0); // waits until the interface has its new layout
                break;
        }
    }

    /// <summary>Lets time pass until shortly before the end of the season, championship or promotion that the screen shows.</summary>
    private void ApproachEnd()
    {
        var now = session.WallClock.GetUtcNow();
        foreach (var (what, end) in TimedChanges.Ends.ToList())
        {
            var passed = (end - now).TotalSeconds - session.Random.Range(0.5f, session.Random.Pick([3f, 30f]));
            if (what != TimedChanges.OnScreen || passed <= 0) continue;
            session.LogAction($"{passed / Hour:0.##} hours pass until shortly before the end of the {what}");
            session.AdvanceClock(passed);
            if (session.Random.NextBool(LateEndShare)) DelayServer();
            return;
        }
    }

    private void DelayServer()
    {
        session.Connection.Delay = session.Random.Pick([0.3, 1, 3, 6, 15]);
        DisturbServer($"the server answers {session.Connection.Delay} seconds late");
    }

    /// <summary>Makes the server unreachable until the game restarts it, or for a long time if that isn't possible.</summary>
    private void StopServer()
    {
        RemoteConfig.OwnServer = Task.FromResult(DeadAddress);
        DisturbServer("the server fails");
        if (!session.Random.NextBool(LongOutageShare)) return;
        RemoteConfig.RestartOwnServer = null;
        serverReturnsAt = session.Now + LongOutage;
    }

    private void DisturbServer(string what)
    {
        session.LogAction(what);
        session.ServerWasDisturbed = true;
        serverReturnsAt = session.Now + session.Random.Range(2f, 30f);
    }

    /// <summary>Ends a disturbance of the server, if there is one.</summary>
    public void RestoreServer()
    {
        if (double.IsPositiveInfinity(serverReturnsAt)) return;
        serverReturnsAt = double.PositiveInfinity;
        (session.Connection.Delay, session.Connection.DropsAnswers, RemoteConfig.RestartOwnServer) = (0, false, restartServer);
        if (RemoteConfig.OwnServer!.Result == DeadAddress) restartServer();
        session.LogAction("the server works again");
    }

    private void ToggleController(int pad)
    {
        var isPlugged = session.World.Input.PadNames[pad] is not null;
        session.LogAction($"controller {pad} {(isPlugged ? "is unplugged" : "is plugged in")}");
        session.World.Input.PlugPad(pad, isPlugged ? null : "Controller");
    }

    private void MinimiseFor(double seconds)
    {
        session.LogAction($"minimises the game for {seconds} seconds");
        session.Minimise(seconds);
    }
}
