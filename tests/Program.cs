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
}
