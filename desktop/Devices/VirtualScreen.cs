using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>A screen that nobody sees, for runs that take pictures on a machine without one. Linux only; needs "Xvfb".</summary>
public static partial class VirtualScreen
{
    public static bool IsNeeded =>
        OperatingSystem.IsLinux()
        && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"))
        && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    /// <summary>Starts the screen and makes it this process's own. It ends by itself when the last window on it is gone.</summary>
    public static void Start()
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
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnvironment(string name, string value, int overwrite);
}

/// <summary>There is nowhere to open a window; the message says what to do.</summary>
public sealed class NoScreenException(string message) : Exception(message);
