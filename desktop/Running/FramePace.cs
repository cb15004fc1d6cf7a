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

    private long last = Stopwatch.GetTimestamp();
    private int refreshRate;
    private int frames;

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
        return seconds;
    }
}
