using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Functions of Xlib with which devices receive events that Raylib doesn't report. Each device has its own connection.</summary>
internal static unsafe partial class X11
{
    /// <summary>Size in bytes of Xlib's XEvent, into which every event fits.</summary>
    public const int EventSize = 192;

    /// <summary>Connects to the X server. Returns 0 if there is none.</summary>
    /// <param name="name">0 for the usual server.</param>
    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay")]
    public static partial nint OpenDisplay(nint name);

    /// <summary>Returns the number of events that wait to be read.</summary>
    [LibraryImport("libX11.so.6", EntryPoint = "XPending")]
    public static partial int Pending(nint display);

    /// <summary>Reads the next event.</summary>
    /// <param name="received">Receives the event; needs <see cref="EventSize"/> bytes.</param>
    [LibraryImport("libX11.so.6", EntryPoint = "XNextEvent")]
    public static partial int NextEvent(nint display, void* received);
}
