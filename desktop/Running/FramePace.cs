using System.Diagnostics;
using Engine;

namespace Desktop;

/// <summary>
/// Measures how long each frame lasts, and holds back one that comes too early: when the game wants fewer pictures
/// than the screen shows, or when the graphics driver does not wait for the screen.
/// </summary>
public sealed class FramePace(Clock clock)
{
    private const int FramesBetweenLooks = 100;

    private long last = Stopwatch.GetTimestamp();
    private int screen;
    private int frames;

    /// <summary>Waits for the next frame's turn and gives the seconds since the last one.</summary>
    public double Next()
    {
        // The window may move to another screen, but to ask the system takes time.
        if (frames++ % FramesBetweenLooks == 0) screen = GameWindow.RefreshRate;
        var wanted = clock.FrameRate is > 0 and var rate && rate < screen ? rate : screen * 1.1;
        var elapsed = Stopwatch.GetElapsedTime(last).TotalSeconds;
        if (elapsed < 1 / wanted) Raylib_cs.Raylib.WaitTime(1 / wanted - elapsed);
        var now = Stopwatch.GetTimestamp();
        var seconds = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
        last = now;
        return seconds;
    }
}
