using System.Diagnostics;
using Engine;

namespace Desktop;

/// <summary>
/// Measures frame times, and limits the frame rate with or without vsync. The limit is the game's setting, but at most slightly more than
/// the screen's refresh rate.
/// </summary>
public sealed class FramePace(Clock clock)
{
    private const int FramesBetweenLooks = 100;

    /// <summary>If a frame takes longer, the computer was asleep or the program was halted.</summary>
    private static readonly TimeSpan LongestFrame = TimeSpan.FromSeconds(10);

    private long last = Stopwatch.GetTimestamp();
    private DateTime lastTime = DateTime.UtcNow;
    private int refreshRate;
    private int frames;

    /// <summary>True in the first frame after the computer was asleep, or after the program was halted.</summary>
    public bool WasInterrupted { get; private set; }

    /// <summary>Waits until the next frame is due, and returns the seconds since the last one.</summary>
    public double Next()
    {
        // Queries the refresh rate again, as the window may have moved to another screen. That takes time, so only every 100 frames.
        if (frames++ % FramesBetweenLooks == 0) refreshRate = GameWindow.RefreshRate;
        var limit = clock.FrameRate is > 0 and var rate && rate < refreshRate ? rate : refreshRate * 1.1;
        var elapsed = Stopwatch.GetElapsedTime(last).TotalSeconds;
        if (elapsed < 1 / limit) Raylib_cs.Raylib.WaitTime(1 / limit - elapsed);
        var now = Stopwatch.GetTimestamp();
        var seconds = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
        last = now;
        var time = DateTime.UtcNow; // unlike the stopwatch, the system's clock also advances during sleep
        WasInterrupted = time - lastTime > LongestFrame;
        lastTime = time;
        return seconds;
    }
}
