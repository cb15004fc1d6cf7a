using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Starts an invisible X display for scripted runs on machines without a screen. Linux only; needs "Xvfb".</summary>
public static partial class VirtualScreen
{
    /// <summary>Makes sure that a window can open, or throws a <see cref="NoScreenException"/>.</summary>
    /// <param name="forScript">True to start a virtual screen if there is no real one.</param>
    public static void EnsureScreen(bool forScript)
    {
        if (HasScreen()) return;
        if (!forScript)
        {
            throw new NoScreenException("There is no screen to open a window on. "
                + "Start the game in a desktop session, or take pictures with --shot (see --help).");
        }
        Start();
    }

    /// <summary>True if there is a screen to open a window on. Windows and macOS always have one.</summary>
    private static bool HasScreen()
    {
        if (!OperatingSystem.IsLinux()) return true;
        try
        {
            return Connect();
        }
        catch (DllNotFoundException)
        {
            throw new NoScreenException("System libraries are missing. "
                + "Install them with \"apt-get install libx11-6 libgl1 libgl1-mesa-dri libssl3\".");
        }
    }

    /// <summary>Starts Xvfb as the display of this process and of the programs it starts. Xvfb ends with this process.</summary>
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
            // Reads and discards Xvfb's warnings. Otherwise Xvfb would block when the pipe is full.
            server.ErrorDataReceived += static (_, _) => { };
            server.BeginErrorReadLine();
            number = server.StandardOutput.ReadLine();
        }
        catch (System.ComponentModel.Win32Exception)
        {
            throw new NoScreenException("There is no screen, and Xvfb is missing. Install it with \"apt-get install xvfb\".");
        }
        if (string.IsNullOrEmpty(number)) throw new NoScreenException("The virtual screen (Xvfb) did not start.");

        // The native window library reads the C environment; child processes inherit .NET's copy of it.
        SetEnvironment("DISPLAY", $":{number}", 1);
        Environment.SetEnvironmentVariable("DISPLAY", $":{number}");
        if (!Connect()) throw new NoScreenException("The virtual screen (Xvfb) does not answer.");
    }

    /// <summary>Connects to the X display. The connection stays open, as Xvfb ends or restarts without clients.</summary>
    private static bool Connect() => OpenDisplay(null) != 0;

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint OpenDisplay(string? name);

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnvironment(string name, string value, int overwrite);
}

/// <summary>Thrown if there is no screen for a window. The message explains what to do.</summary>
public sealed class NoScreenException(string message) : Exception(message);
