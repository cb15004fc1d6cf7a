using System.Diagnostics;

namespace Tools;

/// <summary>Runs a scene as fast as this machine can, and measures the cost of its frames.</summary>
public sealed class SceneMeasure
{
    /// <summary>
    /// The scene runs for WarmUp seconds. Then the given number of frames is measured. At the end, the scene and the minimal drawing loop
    /// are timed in turns, for a number of rounds.
    /// </summary>
    private const int WarmUp = 4, Frames = 1500, Rounds = 61;

    private readonly double[] times = new double[Frames];

    /// <summary>Frames per second of the median frame.</summary>
    public double MedianRate => 1 / times[Frames / 2];
    /// <summary>Frames per second that 99 % of the frames reach.</summary>
    public double SlowRate => 1 / times[Frames * 99 / 100];

    /// <summary>Frame rate divided by that of the minimal drawing loop. Both run in turns.</summary>
    public double RelativeFrameRate { get; private set; }

    /// <summary>Processor time per frame in milliseconds, on all cores together. Hardly depends on other programs.</summary>
    public double ProcessorTime { get; private set; }

    /// <summary>Bytes of managed memory that the main thread allocates per frame.</summary>
    public double BytesPerFrame { get; private set; }

    /// <summary>Longest pause for garbage collection in milliseconds. Pauses while a score is celebrated don't count.</summary>
    public double LongestPause { get; private set; }

    /// <summary>Megabytes of memory in use at the end of the measurement.</summary>
    public double Megabytes { get; private set; }

    /// <param name="way">Input to play before the measurement, such as the way from the menu into a match; null for none.</param>
    public static SceneMeasure Take(string scene, int? quality = null, InputScript? way = null)
    {
        var measure = new SceneMeasure();
        var bare = new MinimalDrawingLoop();
        using var game = new MeasuredGame(scene, quality);
        if (way is not null) PlayInput(game, way);
        measure.Run(game);
        var (played, drawn) = InterleavedTiming.Measure(Rounds, game.Frame, bare.Frame);
        measure.RelativeFrameRate = drawn / played;
        return measure;
    }

    private static void PlayInput(MeasuredGame game, InputScript way)
    {
        var world = game.World;
        while (world.Clock.RealTime < way.End)
        {
            way.Play(world.Input, world.Clock.RealTime + MeasuredGame.FrameTime / 2, world.Screen);
            game.RunFor(MeasuredGame.FrameTime);
        }
    }

    private void Run(MeasuredGame game)
    {
        game.RunFor(WarmUp);
        GameRun.CollectAll(); // Frees the garbage of the server's start. In real use, the server starts long before a match.
        using var process = Process.GetCurrentProcess();
        var (work, bytes) = (process.TotalProcessorTime, GC.GetAllocatedBytesForCurrentThread());
        for (var i = 0; i < Frames; i++)
        {
            var (began, paused) = (Stopwatch.GetTimestamp(), GC.GetTotalPauseDuration());
            game.Frame();
            times[i] = Stopwatch.GetElapsedTime(began).TotalSeconds;
            if (!IsCelebrating) LongestPause = Math.Max(LongestPause, (GC.GetTotalPauseDuration() - paused).TotalMilliseconds);
        }
        BytesPerFrame = (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames;
        process.Refresh();
        ProcessorTime = (process.TotalProcessorTime - work).TotalMilliseconds / Frames;
        Megabytes = MeasuredGame.Megabytes;
        Array.Sort(times);
    }

    /// <summary>True while a score is celebrated. The match collects garbage then, when a pause isn't noticed.</summary>
    private static bool IsCelebrating => LevelController.instance is { gameState: GameplayController.GameState.celebrating };
}
