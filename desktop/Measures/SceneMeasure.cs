using System.Diagnostics;
using Engine;
using FumbleStar;

namespace Desktop;

/// <summary>Plays a scene as fast as this machine can, and watches what each frame costs.</summary>
public sealed class SceneMeasure
{
    /// <summary>Long enough for a match in which somebody scores and is celebrated.</summary>
    private const int WarmUp = 4, Frames = 1500, Rounds = 61; // seconds; frames; turns

    private readonly double[] times = new double[Frames];

    /// <summary>Frames a second: the one in the middle, and the slowest of a hundred.</summary>
    public double Usual => 1 / times[Frames / 2];
    public double Slowest => 1 / times[Frames * 99 / 100];

    /// <summary>Its frames over those of a bare drawing loop that takes turns with it.</summary>
    public double Share { get; private set; }

    /// <summary>Milliseconds of work on all processor cores, which other programs hardly change.</summary>
    public double Work { get; private set; }

    /// <summary>What a frame leaves to be collected.</summary>
    public double BytesPerFrame { get; private set; }

    /// <summary>The longest halt of play that the collector made, in milliseconds.</summary>
    public double LongestPause { get; private set; }

    /// <summary>What the program holds at the end.</summary>
    public double Megabytes { get; private set; }

    /// <param name="way">What players do before; then the league's office is open too, as it is for them.</param>
    public static SceneMeasure Take(string scene, int? quality = null, InputScript? way = null)
    {
        var measure = new SceneMeasure();
        var bare = new BareLoop();
        using var game = new MeasuredGame(scene, quality);
        if (way is not null) Go(game, way);
        measure.Run(game);
        var (played, drawn) = Turns.Take(Rounds, game.Frame, bare.Frame);
        measure.Share = drawn / played;
        return measure;
    }

    private static void Go(MeasuredGame game, InputScript way)
    {
        var world = game.World;
        while (world.Clock.RealTime < way.End)
        {
            way.Play(world.Input, world.Clock.RealTime + MeasuredGame.FrameTime / 2, world.Screen);
            game.Pass(MeasuredGame.FrameTime);
        }
    }

    private void Run(MeasuredGame game)
    {
        game.Pass(WarmUp);
        GameRun.CollectAll(); // What the office has left at its opening, players have behind them before they come to a match.
        using var process = Process.GetCurrentProcess();
        var (work, bytes) = (process.TotalProcessorTime, GC.GetAllocatedBytesForCurrentThread());
        for (var i = 0; i < Frames; i++)
        {
            var (began, paused) = (Stopwatch.GetTimestamp(), GC.GetTotalPauseDuration());
            game.Frame();
            times[i] = Stopwatch.GetElapsedTime(began).TotalSeconds;
            if (!TimeStands) LongestPause = Math.Max(LongestPause, (GC.GetTotalPauseDuration() - paused).TotalMilliseconds);
        }
        BytesPerFrame = (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames;
        process.Refresh();
        Work = (process.TotalProcessorTime - work).TotalMilliseconds / Frames;
        Megabytes = MeasuredGame.Megabytes;
        Array.Sort(times);
    }

    /// <summary>After a score nobody notices a halt; the match collects its memory then.</summary>
    private static bool TimeStands => LevelController.instance is { gameState: GameplayController.GameState.celebrating };
}
