using System.ComponentModel;
using System.Diagnostics;
using Engine;
using FumbleStar;

namespace Desktop;

/// <summary>Shares a picture by opening it in the system's default program, as desktops have no share sheet.</summary>
public sealed class PictureViewer : IShareSheet
{
    public void Share(string title, string file) => Open(file);

    /// <summary>Opens a file or address in the system's default program for it. Returns false if there is none.</summary>
    public static bool Open(string file)
    {
        try
        {
            using var viewer = Process.Start(new ProcessStartInfo(file) { UseShellExecute = true });
            return true;
        }
        catch (Win32Exception fault)
        {
            EngineLog.Warning($"{file} can't be opened. {fault.Message}");
            return false;
        }
    }
}
