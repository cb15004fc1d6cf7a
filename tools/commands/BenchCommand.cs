using System.Diagnostics;

namespace Tools;

/// <summary>Measures start time, frame rates and memory on this machine.</summary>
public sealed class BenchCommand : Command
{
    public override string Name => "bench";
    public override string Summary => "Measures how fast the game is on this machine.";

    public override IReadOnlyList<Option> Options { get; } =
    [
        StartOptions.Scene("measures only this scene"),
        new("input", "FILE", "plays this file first, such as the way from the menu into a match and back;\n"
            + $"\"{CommandLine.Program} --help\" explains its format"),
        new("tour", "", "measures only how long the menu's screens take to open, and how much memory they use"),
        new("trips", "", "measures only the memory that the program uses after each of six matches"),
        PlayCommand.Quality,
        .. StartOptions.Match,
    ];

    public override int Run(Arguments arguments)
    {
        StartOptions.Apply(arguments);
        VirtualScreen.EnsureScreen();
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
        report.Add("tripsMegabytes", trips.Megabytes, "megabytes of memory in use in the menu after six matches", "under 400");
        report.Add("tripsGrowth", trips.Growth, "megabytes of memory that the last three of these matches have added", "near 0");
    }

    private static void AddTour(Report report)
    {
        var tour = MenuMeasure.Take();
        report.Add("tourSlowest", tour.Slowest.Milliseconds,
            $"milliseconds: longest frame while {tour.Slowest.Name} opens, the slowest of all screens", "under 300");
        report.Add("tourUsual", tour.Median, "milliseconds: longest frame while a typical screen opens (median of all screens)");
        report.Add("tourMegabytes", tour.Megabytes,
            "megabytes of memory in use on the home screen, after all screens were opened twice", "under 400");
        report.Add("tourGrowth", tour.Growth, "megabytes of memory that the second time has added", "near 0");
    }

    private static void AddAll(Report report, Arguments arguments)
    {
        report.Add("startSeconds", StartSeconds(),
            "seconds to start the program, show one frame and quit (median of five starts)", "under 1.5");
        report.Add("ragdollSpeed", RagdollMeasure.Take(seconds: 60).TimesRealTime,
            "simulated seconds per real second, for the physics of six colliding ragdolls", "100 or more");
        var sprites = SpriteMeasure.Take();
        report.Add("spriteRatio", sprites.Ratio,
            "frame time with 3000 moving sprites, divided by that of a minimal drawing loop", "1.3 at most");
        report.Add("spriteFps", sprites.FramesPerSecond, "frames per second with these 3000 sprites", "60 or more");
        report.Add("bytesPerFrame", sprites.BytesPerFrame, "bytes of managed memory allocated per frame with these 3000 sprites", "0");
        AddScene(report, DirectMatch.WatchScene, arguments);
    }

    private static void AddScene(Report report, string name, Arguments arguments)
    {
        var scene = SceneMeasure.Take(name, PlayCommand.QualityOf(arguments), ToolsPlayCommand.ReadInput(arguments));
        report.Add($"{name}Fps", scene.MedianRate, $"frames per second in the scene \"{name}\" (median frame)", "60 or more");
        report.Add($"{name}Share", scene.RelativeFrameRate,
            "frame rate of the scene, divided by that of a minimal loop that draws 3000 sprites", "0.9 or more");
        report.Add($"{name}Slowest", scene.SlowRate, "frames per second of the slowest 1 % of frames", "45 or more");
        report.Add($"{name}Work", scene.ProcessorTime, "milliseconds of processor time per frame, on all cores together");
        report.Add($"{name}Bytes", scene.BytesPerFrame, "bytes of managed memory allocated per frame");
        report.Add($"{name}Pause", scene.LongestPause, "milliseconds: longest pause for garbage collection during play", "under 2");
        report.Add($"{name}Megabytes", scene.Megabytes, "megabytes of memory in use", "under 400");
    }

    /// <summary>Starts and closes the whole program five times, and returns the median time that this takes, in seconds.</summary>
    private static double StartSeconds()
    {
        var times = new double[5];
        for (var i = 0; i < times.Length; i++)
        {
            var began = Stopwatch.GetTimestamp();
            var start = new ProcessStartInfo(Environment.ProcessPath!, ["--quit-after", "0"]) { RedirectStandardError = true };
            using var game = Process.Start(start)!;
            var log = game.StandardError.ReadToEnd();
            game.WaitForExit();
            times[i] = Stopwatch.GetElapsedTime(began).TotalSeconds;
            if (game.ExitCode != 0)
                throw new InvalidOperationException($"The game did not start: it ended with code {game.ExitCode}.\n{log}");
        }
        Array.Sort(times);
        return times[times.Length / 2];
    }
}
