using FumbleStar;

namespace Desktop;

/// <summary>Goes from the menu into a match and back several times, and measures the memory in use after each trip.</summary>
public sealed class MatchMemoryMeasure
{
    private const int Trips = 6;
    private const double InMatch = 4, InMenu = 5; // seconds

    private readonly List<double> megabytes = [];

    /// <summary>Megabytes in use in the menu after the last trip.</summary>
    public double Megabytes => megabytes[^1];

    /// <summary>Megabytes that the second half of the trips has added.</summary>
    public double Growth => megabytes[^1] - megabytes[Trips / 2 - 1];

    public static MatchMemoryMeasure Take()
    {
        var trips = new MatchMemoryMeasure();
        using var game = new MeasuredGame(MenuSample.Name);
        game.Pass(InMenu);
        for (var trip = 0; trip < Trips; trip++)
        {
            LoadingManager.Instance.LoadLeagueGame();
            PassUntil(game, static () => LevelController.instance is { finishedSpawningPlayers: true });
            game.Pass(InMatch);
            LoadingManager.Instance.LoadMenu();
            PassUntil(game, static () => MiniMenuController.instance is not null);
            game.Pass(InMenu);
            trips.megabytes.Add(MeasuredGame.Megabytes);
        }
        return trips;
    }

    private static void PassUntil(MeasuredGame game, Func<bool> holds)
    {
        while (!holds() || LoadingManager.Instance.loading) game.Pass(MeasuredGame.FrameTime);
    }
}
