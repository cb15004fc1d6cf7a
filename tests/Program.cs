using System.Diagnostics;

namespace Tests;

/// <summary>Runs the second process of some tests: "dotnet Tests.dll WORK ARGUMENT". The test runner doesn't use it.</summary>
internal static class Program
{
    private static void Main(string[] arguments)
    {
        switch (arguments)
        {
            case ["write-preferences", var folder]: PreferencesTests.WriteUntilKilled(folder); break;
            case ["wait-for-end", var folder]: PreferencesTests.WaitForEnd(folder); break;
            case ["draw-rarely"]: TextureTests.DrawRarely(); break;
            case ["press-keys", .. var frames]: KeyboardTests.PressKeys(frames); break;
            default: throw new ArgumentException("Run the tests with 'dotnet test'.");
        }
    }

    /// <summary>Starts this program in a second process. Its output can be read, and its windows open on a virtual screen.</summary>
    internal static Process Start(params string[] arguments)
    {
        string[] words = [typeof(Program).Assembly.Location, .. arguments];
        var start = new ProcessStartInfo("dotnet", words) { RedirectStandardOutput = true };
        start.Environment["DISPLAY"] = ""; // so that no window opens on the user's screen
        return Process.Start(start)!;
    }
}
