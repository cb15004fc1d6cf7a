using System.Diagnostics;
using FumbleStar;

namespace Desktop;

public sealed class BenchCommand : Command
{
    public override string Name => "bench";
    public override string Summary => "Measures how fast the game is on this machine.";

    public override IReadOnlyList<Option> Options { get; } =
    [
        StartOptions.Scene("measures only this scene"),
        new("input", "FILE", $"plays this file first, such as the way from the menu into a match and back;\n\"{Commands.Program} --help\" explains its format"),
        new("tour", "", "measures only how long the menu's screens take to open"),
        new("trips", "", "measures only the memory in use while the game goes into a match and back, six times"),
        StartOptions.Quality,
        .. StartOptions.Match,
    ];

    public override int Run(Arguments arguments)
    {
        StartOptions.Apply(arguments);
        VirtualScreen.EnsureScreen(forScript: true);
        var report = new Report();
        if (arguments.Has("trips")) AddTrips(report);
        else if (arguments.Has("tour")) AddTour(report);
        else if (arguments.Text("scene") is { } wanted) AddScene(report, wanted, arguments);
        else AddAll(report, arguments);
        report.Finish();
        return 0;
    }

    private static void AddTrips(Report report)
    {
        var trips = MatchMemoryMeasure.Take();
        report.Add("tripsMegabytes", trips.Megabytes, "memory that the program holds in the menu after six matches; under 400");
        report.Add("tripsGrowth", trips.Growth, "megabytes that the last three of them have added; 0");
    }

    private static void AddTour(Report report)
    {
        var tour = MenuMeasure.Take();
        report.Add("tourSlowest", tour.Slowest.Milliseconds, $"milliseconds for which the picture stands still while {tour.Slowest.Name} opens, the slowest; under 300");
        report.Add("tourUsual", tour.Usual, "the same for the screen in the middle");
        report.Add("tourMegabytes", tour.Held, "memory that the program holds afterwards, at home; under 400");
        report.Add("tourGrowth", tour.Growth, "megabytes of it that a second round has added; 0");
    }

    private static void AddAll(Report report, Arguments arguments)
    {
        report.Add("startSeconds", StartSeconds(), "from the start of the program to its first picture, and out again; under 1.5");
        report.Add("ragdollSpeed", RagdollMeasure.Take(seconds: 60).TimesRealTime, "six ragdolls without a window, times real time; 100 or more");
        var sprites = SpriteMeasure.Take();
        report.Add("spriteRatio", sprites.Ratio, "time of a frame with 3,000 sprites over that of a bare drawing loop; 1.3 at most");
        report.Add("spriteFps", sprites.FramesPerSecond, "such frames a second; 60 or more");
        report.Add("bytesPerFrame", sprites.BytesPerFrame, "memory that each of them leaves to be collected; 0");
        AddScene(report, MatchConfig.WatchScene, arguments);
    }

    private static void AddScene(Report report, string name, Arguments arguments)
    {
        var scene = SceneMeasure.Take(name, StartOptions.QualityOf(arguments), PlayCommand.ReadInput(arguments));
        report.Add($"{name}Fps", scene.Usual, $"frames a second of the scene \"{name}\"; 60 or more");
        report.Add($"{name}Share", scene.Share, "of the frames that a bare drawing loop manages, in turns with it; 0.9 or more");
        report.Add($"{name}Slowest", scene.Slowest, "the slowest of a hundred; 45 or more");
        report.Add($"{name}Work", scene.Work, "milliseconds that such a frame takes, all processor cores together");
        report.Add($"{name}Bytes", scene.BytesPerFrame, "memory that it leaves to be collected");
        report.Add($"{name}Pause", scene.LongestPause, "milliseconds that play ever halted to collect it; under 2");
        report.Add($"{name}Megabytes", scene.Megabytes, "memory that the program holds; under 400");
    }

    /// <summary>Median seconds of five starts of the whole program.</summary>
    private static double StartSeconds()
    {
        var times = new double[5];
        for (var i = 0; i < times.Length; i++)
        {
            var began = Stopwatch.GetTimestamp();
            using var game = Process.Start(Environment.ProcessPath!, ["--quit-after", "0"]);
            game.WaitForExit();
            times[i] = Stopwatch.GetElapsedTime(began).TotalSeconds;
            if (game.ExitCode != 0) throw new InvalidOperationException($"The game did not start: it ended with code {game.ExitCode}.");
        }
        Array.Sort(times);
        return times[times.Length / 2];
    }
}
