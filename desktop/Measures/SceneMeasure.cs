using System.Diagnostics;
using Engine;
using FumbleStar;

namespace Desktop;

/// <summary>Plays a scene as fast as this machine can, and watches what each frame costs.</summary>
public sealed class SceneMeasure
{
    /// <summary>Long enough for a match in which somebody scores and is celebrated.</summary>
    private const int WarmUp = 240, Frames = 1500;
    private const double FrameTime = 1 / 60.0;

    private readonly double[] times = new double[Frames];

    /// <summary>Frames a second: the one in the middle, and the slowest of a hundred.</summary>
    public double Usual => 1 / times[Frames / 2];
    public double Slowest => 1 / times[Frames * 99 / 100];

    /// <summary>Milliseconds of work on all processor cores, which other programs hardly change.</summary>
    public double Work { get; private set; }

    /// <summary>What a frame leaves to be collected.</summary>
    public double BytesPerFrame { get; private set; }

    /// <summary>The longest halt of play that the collector made, in milliseconds.</summary>
    public double LongestPause { get; private set; }

    /// <summary>What the program holds at the end.</summary>
    public double Megabytes { get; private set; }

    /// <param name="way">What players do before; then the league's office is open too, as it is for them.</param>
    public static SceneMeasure Take(string scene, Action prepare, InputScript? way = null)
    {
        using var strangersFolder = new StrangersFolder();
        using var office = new OwnOffice();
        var measure = new SceneMeasure();
        using var window = new GameWindow(new WindowPlace(1280, 720), forScript: true);
        using var painter = new Painter();
        using var world = new World { Painter = painter, Screen = GameWindow.BeginPicture(painter) };
        GameRun.Begin(world, scene, prepare, seed: 1);
        FirstCalls.Prepare();
        if (way is not null) Go(world, way, office);
        measure.Run(world);
        return measure;
    }

    private static void Go(World world, InputScript way, OwnOffice office)
    {
        Frame(world);
        office.Open(wait: true);
        while (world.Clock.RealTime < way.End)
        {
            world.Web.AwaitAnswers();
            way.Play(world.Input, world.Clock.RealTime + FrameTime / 2, world.Screen);
            Frame(world);
        }
    }

    private void Run(World world)
    {
        for (var i = 0; i < WarmUp; i++) Frame(world);
        using var process = Process.GetCurrentProcess();
        var (work, bytes) = (process.TotalProcessorTime, GC.GetAllocatedBytesForCurrentThread());
        for (var i = 0; i < Frames; i++)
        {
            var (began, paused) = (Stopwatch.GetTimestamp(), GC.GetTotalPauseDuration());
            Frame(world);
            times[i] = Stopwatch.GetElapsedTime(began).TotalSeconds;
            if (!TimeStands) LongestPause = Math.Max(LongestPause, (GC.GetTotalPauseDuration() - paused).TotalMilliseconds);
        }
        BytesPerFrame = (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames;
        process.Refresh();
        Work = (process.TotalProcessorTime - work).TotalMilliseconds / Frames;
        Megabytes = process.WorkingSet64 / 1e6;
        Array.Sort(times);
    }

    /// <summary>After a score nobody notices a halt; the match collects its memory then.</summary>
    private static bool TimeStands => LevelController.instance is { gameState: GameplayController.GameState.celebrating };

    private static void Frame(World world)
    {
        world.Frame(FrameTime);
        GameWindow.Show();
    }
}
