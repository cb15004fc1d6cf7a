namespace Tools;

/// <summary>Measures how fast the engine draws 3000 moving sprites, compared with a minimal drawing loop.</summary>
public sealed class SpriteMeasure
{
    private const int Rounds = 15;

    /// <summary>Frame time of the engine divided by that of a minimal drawing loop with the same sprites.</summary>
    public double Ratio { get; private set; }
    public double FramesPerSecond { get; private set; }
    public double BytesPerFrame { get; private set; }

    public static SpriteMeasure Take()
    {
        var bare = new MinimalDrawingLoop();
        var place = new WindowPlace((int)DriftingSprites.ScreenSize.X, (int)DriftingSprites.ScreenSize.Y);
        using var window = new GameWindow(place, forScript: true);
        using var painter = new Painter();
        using var world = DriftingSprites.Open(painter);
        var (frames, bytes) = (0, 0L);
        var (engine, loop) = InterleavedTiming.Measure(Rounds, EngineFrame, bare.Frame);
        return new SpriteMeasure
        {
            Ratio = engine / loop, FramesPerSecond = 1 / engine,
            BytesPerFrame = (double)bytes / (frames - InterleavedTiming.FramesPerTurn),
        };

        void EngineFrame()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            world.RunFrame(1 / 60.0);
            GameWindow.PresentFrame();
            if (frames++ >= InterleavedTiming.FramesPerTurn) bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }
}
