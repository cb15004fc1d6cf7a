using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// Detects under X11 that another program has grabbed the keyboard, as a locked screen and the desktop's shortcuts do. The window then
/// keeps the focus, but gets no keys. On other systems, it loses the focus.
/// </summary>
public sealed unsafe partial class KeyboardGrab
{
    /// <summary>Shortcuts, such as the keys for the volume, grab the keyboard for a shorter time.</summary>
    private static readonly TimeSpan ShortestLock = TimeSpan.FromSeconds(1.5);

    // Values of Xlib.
    private const int FocusIn = 9, FocusOut = 10, GrabBegins = 1, GrabEnds = 2;
    private const nint FocusChanges = 1 << 21;

    private readonly nint display = OperatingSystem.IsLinux() ? X11.OpenDisplay(0) : 0;
    private nint window;
    private long? start;

    /// <summary>True if the screen is locked.</summary>
    public bool IsScreenLocked => start is { } since && Stopwatch.GetElapsedTime(since) > ShortestLock;

    /// <summary>
    /// Returns true if a grab has ended since the last call and no key is down now. The window may have missed the release of keys. Call it
    /// in each frame.
    /// </summary>
    public bool HasEnded()
    {
        if (display == 0) return false;
        if (window == 0 && GameWindow.IsFocused) Listen();
        var hasEnded = false;
        Event received;
        while (X11.Pending(display) > 0)
        {
            X11.NextEvent(display, &received);
            if (received.Type == FocusOut && received.Mode == GrabBegins) start = Stopwatch.GetTimestamp();
            else if (received.Type == FocusIn && received.Mode == GrabEnds) (start, hasEnded) = (null, true);
        }
        return hasEnded && !IsAnyKeyDown();
    }

    /// <summary>Selects the focus events of the game's window, which has the focus now. Raylib doesn't offer the window's number.</summary>
    private void Listen()
    {
        GetInputFocus(display, out var focus, out _);
        if (focus <= 1) return; // no window has the focus
        window = focus;
        SelectInput(display, window, FocusChanges);
    }

    private bool IsAnyKeyDown()
    {
        var keys = stackalloc byte[32]; // one bit for each key
        QueryKeymap(display, keys);
        return new ReadOnlySpan<byte>(keys, 32).ContainsAnyExcept((byte)0);
    }

    [StructLayout(LayoutKind.Explicit, Size = X11.EventSize)]
    private struct Event
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(40)] public int Mode;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XGetInputFocus")]
    private static partial int GetInputFocus(nint display, out nint window, out int returnTo);

    [LibraryImport("libX11.so.6", EntryPoint = "XSelectInput")]
    private static partial int SelectInput(nint display, nint window, nint events);

    [LibraryImport("libX11.so.6", EntryPoint = "XQueryKeymap")]
    private static partial int QueryKeymap(nint display, byte* keys);
}
