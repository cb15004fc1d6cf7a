using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>A screen that nobody sees, for runs that take pictures on a machine without one. Linux only; needs "Xvfb".</summary>
public static partial class VirtualScreen
{
    /// <summary>Sees to it that a window can open.</summary>
    /// <param name="forScript">Nobody has to see it, so that a virtual screen does.</param>
    public static void EnsureScreen(bool forScript)
    {
        if (HasRealOne()) return;
        if (!forScript)
            throw new NoScreenException("There is no screen to open a window on. Start the game in a desktop session, or take pictures with --shot (see --help).");
        Start();
    }

    /// <summary>Windows and macOS always have one.</summary>
    private static bool HasRealOne()
    {
        if (!OperatingSystem.IsLinux()) return true;
        try
        {
            return Connect();
        }
        catch (DllNotFoundException)
        {
            throw new NoScreenException("The system's library for windows is missing: install it with \"apt-get install libx11-6\".");
        }
    }

    /// <summary>Starts the screen and makes it this process's own, and that of the programs it starts. It ends with the process.</summary>
    private static void Start()
    {
        var start = new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 3840x2160x24 -nolisten tcp -terminate")
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        string? number;
        try
        {
            using var server = Process.Start(start)!;
            server.ErrorDataReceived += static (_, _) => { }; // its chatter about keyboards must not fill the pipe
            server.BeginErrorReadLine();
            number = server.StandardOutput.ReadLine();
        }
        catch (System.ComponentModel.Win32Exception)
        {
            throw new NoScreenException("No screen here, and no virtual one either: install it with \"apt-get install xvfb\".");
        }
        if (string.IsNullOrEmpty(number)) throw new NoScreenException("The virtual screen (Xvfb) did not start.");

        // The window's library asks the system's environment, child processes get .NET's.
        SetEnvironment("DISPLAY", $":{number}", 1);
        Environment.SetEnvironmentVariable("DISPLAY", $":{number}");
        if (!Connect()) throw new NoScreenException("The virtual screen (Xvfb) does not answer.");
    }

    /// <summary>The connection stays open to the end: a virtual screen goes, or starts anew, when nobody is connected any more.</summary>
    private static bool Connect() => OpenDisplay(null) != 0;

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint OpenDisplay(string? name);

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnvironment(string name, string value, int overwrite);
}

/// <summary>There is nowhere to open a window; the message says what to do.</summary>
public sealed class NoScreenException(string message) : Exception(message);
