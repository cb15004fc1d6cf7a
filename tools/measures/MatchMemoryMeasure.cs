namespace Tools;

/// <summary>Loads a match and returns to the menu several times. Measures the memory in use after each match.</summary>
public sealed class MatchMemoryMeasure
{
    private const int Matches = 6;
    private const double InMatch = 4, InMenu = 5, LongestWait = 120; // game seconds in each match and menu, and longest time to load them

    private readonly List<double> megabytes = [];

    /// <summary>Megabytes in use in the menu after the last match.</summary>
    public double Megabytes => megabytes[^1];

    /// <summary>Megabytes that the second half of the matches has added.</summary>
    public double Growth => megabytes[^1] - megabytes[Matches / 2 - 1];

    public static MatchMemoryMeasure Take()
    {
        var measure = new MatchMemoryMeasure();
        using var game = new MeasuredGame(MenuSample.Name);
        game.RunFor(InMenu);
        for (var match = 0; match < Matches; match++)
        {
            LoadingManager.Instance.LoadLeagueGame();
            RunUntil(game, static () => LevelController.instance is { finishedSpawningPlayers: true });
            game.RunFor(InMatch);
            LoadingManager.Instance.LoadMenu();
            RunUntil(game, static () => MiniMenuController.instance is not null);
            game.RunFor(InMenu);
            measure.megabytes.Add(MeasuredGame.Megabytes);
        }
        return measure;
    }

    private static void RunUntil(MeasuredGame game, Func<bool> holds)
    {
        var end = game.World.Clock.RealTime + LongestWait;
        while (!holds() || LoadingManager.Instance.loading)
        {
            if (game.World.Clock.RealTime > end) throw new TimeoutException("The match or the menu did not load in time.");
            game.RunFor(MeasuredGame.FrameTime);
        }
    }
}
