namespace FumbleStar;

/// <summary>
/// Random disturbances. The server is late, unreachable or loses answers. Days pass, or the clock is set back. The game is minimised,
/// resized or loses the focus. Controllers come and go.
/// </summary>
internal sealed class Mishaps(WanderedGame game, Temper temper, MatchBot match)
{
    private const string DeadAddress = "http://127.0.0.1:1/";
    public const double Hour = 3600, Day = 24 * Hour; // seconds

    private static readonly double[] timeJumps = [Hour, 5 * Hour, Day, Day, 3 * Day, 8 * Day];

    private readonly Task<string> office = RemoteConfig.OwnServer!;
    private double serverReturnsAt = double.PositiveInfinity;

    /// <summary>Starts a disturbance now and then, and ends those of the server in time.</summary>
    public void Follow()
    {
        if (game.Now > serverReturnsAt) MendOffice();
        if (!game.Random.NextBool(temper.Trouble)) return;
        switch (game.Random.Range(0, 9))
        {
            case 0:
                game.Line.Delay = game.Random.Pick([0.3, 1, 3, 6]);
                DisturbServer($"the office is {game.Line.Delay} seconds late");
                break;
            case 1:
                RemoteConfig.OwnServer = Task.FromResult(DeadAddress);
                DisturbServer("the office is away");
                break;
            case 2:
                game.Line.DropsAnswers = true;
                DisturbServer("the office's answers get lost");
                break;
            case 3:
                var passed = game.Random.NextBool(0.5f) ? game.Random.Pick(timeJumps) : Deadlines.UntilShortlyBefore(game.Wall.GetUtcNow(), game.Random);
                game.Note($"{passed / Hour:0.##} hours pass");
                game.Wall.Advance(passed);
                break;
            case 4:
                MinimiseFor(game.Random.Pick([1, 90, 5 * Hour]));
                break;
            case 5:
                game.Note("looks at another window");
                game.World.FocusApplication(false);
                game.Pass(1);
                game.World.FocusApplication(true);
                match.LetGo(); // keys that were held are released without the focus
                break;
            case 6:
                ToggleController(pad: game.Random.Range(0, 2));
                break;
            case 7:
                var back = game.Random.Pick([60, Hour, 5 * Hour]);
                game.Note($"the clock is set back by {back / Hour:0.##} hours");
                game.Wall.Advance(-back);
                break;
            default:
                game.World.Screen = Temper.AnyScreen(game.Random);
                game.Note($"the window is {game.World.Screen} now");
                game.Pass(1 / 30.0); // until the interface has its new layout
                break;
        }
    }

    private void DisturbServer(string trouble)
    {
        game.Note(trouble);
        game.OfficeWasTroubled = true;
        serverReturnsAt = game.Now + game.Random.Range(2f, 30f);
    }

    public void MendOffice()
    {
        if (double.IsPositiveInfinity(serverReturnsAt)) return;
        serverReturnsAt = double.PositiveInfinity;
        (game.Line.Delay, game.Line.DropsAnswers, RemoteConfig.OwnServer) = (0, false, office);
        game.Note("the office is there again");
    }

    private void ToggleController(int pad)
    {
        var isThere = game.World.Input.PadNames[pad] is not null;
        game.Note($"controller {pad} {(isThere ? "goes" : "comes")}");
        game.World.Input.PlugPad(pad, isThere ? null : "Controller");
    }

    private void MinimiseFor(double seconds)
    {
        game.Note($"minimises the game for {seconds} seconds");
        game.Minimise(seconds);
    }
}
