using System.ComponentModel;
using System.Diagnostics;
using Engine;
using FumbleStar;

namespace Desktop;

/// <summary>Desktops have no sheet from which things are sent to friends, so the system's own program opens the file; from there it goes anywhere.</summary>
public sealed class PictureViewer : IShareSheet
{
    public void Share(string title, string file) => Open(file);

    /// <summary>Leaves a file or an address to the program that the system has for it; false where there is none.</summary>
    public static bool Open(string file)
    {
        try
        {
            using var viewer = Process.Start(new ProcessStartInfo(file) { UseShellExecute = true });
            return true;
        }
        catch (Win32Exception fault)
        {
            EngineLog.Warning($"No program opens {file}. {fault.Message}");
            return false;
        }
    }
}
