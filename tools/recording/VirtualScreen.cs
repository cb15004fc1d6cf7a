using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tools;

/// <summary>Starts an invisible X display for scripted runs on machines without a screen. Linux only; needs "Xvfb".</summary>
public static partial class VirtualScreen
{
    /// <summary>
    /// Starts Xvfb if there is no screen, as the display of this process and of the programs it starts. Xvfb ends with this process.
    /// </summary>
    public static void EnsureScreen()
    {
        if (DisplayServer.IsAvailable()) return;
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
        if (!DisplayServer.IsAvailable()) throw new NoScreenException("The virtual screen (Xvfb) does not answer.");
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnvironment(string name, string value, int overwrite);
}
