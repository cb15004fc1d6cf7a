using Raylib_cs;

namespace Tools;

/// <summary>
/// Runs the game of a new user without a person, saves pictures and sound, and ends by itself. Each frame lasts 1/60 second, regardless of
/// real time, so that the same command gives the same pictures.
/// </summary>
/// <param name="seconds">Length of the run.</param>
/// <param name="recording">The file to which the sound is written; null for none.</param>
public sealed class ScriptedRun(RunSettings settings, double seconds, Screenshots screenshots, string? recording = null)
{
    private const double FrameTime = 1.0 / 60;

    private readonly RunSettings settings = settings with { Seed = settings.Seed ?? 1 };

    public void Run()
    {
        using var newUserFolder = new FreshUserFolder();
        VirtualScreen.EnsureScreen();
        var game = new GameRun(settings);
        game.Open(forScript: true, (world, painter) => Run(game, world, painter));
    }

    private void Run(GameRun game, World world, Painter painter)
    {
        using var recorder = recording is null ? null : new WavRecorder(recording, world.Mixer);
        using var log = recording is null ? null : new SoundLog(Path.ChangeExtension(recording, ".txt"), world);
        // Date and time of day advance with the game's frames. Scenes can also skip days.
        world.Clock.TimeProvider = new WallClock(DateTimeOffset.UtcNow, world.Clock);
        using var server = new LocalServer(world.Clock.TimeProvider);
        PlatformServices.OpenPage = static page =>
        {
            EngineLog.Message($"This would open {page.AbsoluteUri}");
            return true;
        };
        PlatformServices.ShareSheet = new LoggingShareSheet();
        GameRun.Begin(world, settings);
        world.RunFrame(0);
        do
        {
            // Only frames that are saved as pictures are drawn, which makes long runs fast. The first frame is always drawn.
            var time = world.Clock.RealTime + FrameTime * 1.5;
            painter.Watched = time < FrameTime * 2 || screenshots.AreDue(time);
            Raylib.PollInputEvents();
            if (world.Clock.RealTime > 0) server.Open(wait: true);
            world.Web.AwaitAnswers();
            game.Frame(world, painter, FrameTime);
            screenshots.Take(time);
            recorder?.Advance(FrameTime);
            if (painter.Watched) GameWindow.PresentFrame();
        }
        while (world.Clock.RealTime + FrameTime / 2 < seconds && !GameWindow.ShouldClose());
    }

    private sealed class LoggingShareSheet : IShareSheet
    {
        public void Share(string title, string file) => EngineLog.Message($"This would open {file}");
    }
}
