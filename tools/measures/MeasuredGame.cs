using System.Diagnostics;

namespace Tools;

/// <summary>Runs the game of a new user in its own window, as fast as this machine can.</summary>
internal sealed class MeasuredGame : IDisposable
{
    public const double FrameTime = 1 / 60.0;

    private readonly FreshUserFolder folder = new();
    private readonly LocalServer server = new();
    private readonly GameWindow window = new(new WindowPlace(1280, 720), forScript: true);
    private readonly Painter painter = new();

    public MeasuredGame(string scene, int? quality = null)
    {
        World = new World { Painter = painter, Screen = GameWindow.BeginPicture(painter) };
        GameRun.Begin(World, new RunSettings
        {
            Scene = scene, Quality = quality, Seed = 1, Prepare = world => DevelopmentScenes.PrepareFor(scene, world),
        });
        JitWarmup.Prepare();
        Frame();
        server.Open(wait: true);
    }

    public World World { get; }

    /// <summary>Memory that the process uses now.</summary>
    public static double Megabytes
    {
        get
        {
            using var process = Process.GetCurrentProcess();
            return process.WorkingSet64 / 1e6;
        }
    }

    /// <summary>Runs and presents a frame.</summary>
    public void Frame()
    {
        World.RunFrame(FrameTime);
        GameWindow.PresentFrame();
    }

    /// <summary>
    /// Runs the game for some seconds of game time. Each frame waits for the server's answers, so that all runs are the same.
    /// </summary>
    public void RunFor(double seconds)
    {
        for (var left = seconds; left > FrameTime / 2; left -= FrameTime)
        {
            World.Web.AwaitAnswers();
            Frame();
        }
    }

    public void Dispose()
    {
        World.Dispose();
        painter.Dispose();
        window.Dispose();
        server.Dispose();
        folder.Dispose();
    }
}
