namespace FumbleStar;

/// <summary>
/// Random disturbances. The server is late, unreachable or loses answers. Days pass, or the clock is set back. The game is minimised,
/// resized or loses the focus. Controllers come and go.
/// </summary>
internal sealed class Disturbances(SimulatedSession session, UserHabits habits, MatchBot match)
{
    private const string DeadAddress = "http://127.0.0.1:1/";
    public const double Hour = 3600, Day = 24 * Hour; // seconds

    private static readonly double[] timeJumps = [Hour, 5 * Hour, Day, Day, 3 * Day, 8 * Day];

    private readonly Task<string> office = RemoteConfig.OwnServer!;
    private double serverReturnsAt = double.PositiveInfinity;

    /// <summary>Starts a disturbance now and then, and ends those of the server in time.</summary>
    public void Update()
    {
        if (session.Now > serverReturnsAt) RestoreServer();
        if (!session.Random.NextBool(habits.Trouble)) return;
        switch (session.Random.Range(0, 9))
        {
            case 0:
                session.Connection.Delay = session.Random.Pick([0.3, 1, 3, 6]);
                DisturbServer($"the office is {session.Connection.Delay} seconds late");
                break;
            case 1:
                RemoteConfig.OwnServer = Task.FromResult(DeadAddress);
                DisturbServer("the office is away");
                break;
            case 2:
                session.Connection.DropsAnswers = true;
                DisturbServer("the office's answers get lost");
                break;
            case 3:
                var passed = session.Random.NextBool(0.5f) ? session.Random.Pick(timeJumps) : TimedChanges.PickSecondsUntilChange(session.Wall.GetUtcNow(), session.Random);
                session.LogAction($"{passed / Hour:0.##} hours pass");
                session.Wall.Advance(passed);
                break;
            case 4:
                MinimiseFor(session.Random.Pick([1, 90, 5 * Hour]));
                break;
            case 5:
                session.LogAction("looks at another window");
                session.World.FocusApplication(false);
                session.RunFor(1);
                session.World.FocusApplication(true);
                match.ReleaseAll(); // keys that were held are released without the focus
                break;
            case 6:
                ToggleController(pad: session.Random.Range(0, 2));
                break;
            case 7:
                var back = session.Random.Pick([60, Hour, 5 * Hour]);
                session.LogAction($"the clock is set back by {back / Hour:0.##} hours");
                session.Wall.Advance(-back);
                break;
            default:
                session.World.Screen = UserHabits.AnyScreen(session.Random);
                session.LogAction($"the window is {session.World.Screen} now");
                session.RunFor(1 / 30.0); // until the interface has its new layout
                break;
        }
    }

    private void DisturbServer(string trouble)
    {
        session.LogAction(trouble);
        session.ServerWasDisturbed = true;
        serverReturnsAt = session.Now + session.Random.Range(2f, 30f);
    }

    public void RestoreServer()
    {
        if (double.IsPositiveInfinity(serverReturnsAt)) return;
        serverReturnsAt = double.PositiveInfinity;
        (session.Connection.Delay, session.Connection.DropsAnswers, RemoteConfig.OwnServer) = (0, false, office);
        session.LogAction("the office is there again");
    }

    private void ToggleController(int pad)
    {
        var isThere = session.World.Input.PadNames[pad] is not null;
        session.LogAction($"controller {pad} {(isThere ? "goes" : "comes")}");
        session.World.Input.PlugPad(pad, isThere ? null : "Controller");
    }

    private void MinimiseFor(double seconds)
    {
        session.LogAction($"minimises the game for {seconds} seconds");
        session.Minimise(seconds);
    }
}
