using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>The X server, which shows windows on Linux. Windows and macOS always have a screen.</summary>
public static partial class DisplayServer
{
    /// <summary>True if a window can open. Throws a <see cref="NoScreenException"/> if system libraries are missing.</summary>
    public static bool IsAvailable()
    {
        if (!OperatingSystem.IsLinux()) return true;
        try
        {
            return OpenDisplay(null) != 0; // The connection stays open, as a virtual display ends or restarts without clients.
        }
        catch (DllNotFoundException)
        {
            throw new NoScreenException("System libraries are missing. "
                + "Install them with \"apt-get install libx11-6 libgl1 libgl1-mesa-dri libssl3\".");
        }
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint OpenDisplay(string? name);
}

/// <summary>Thrown if there is no screen for a window. The message explains what to do.</summary>
public sealed class NoScreenException(string message) : Exception(message);
