namespace Tests;

/// <summary>What some tests run as a process of its own: "dotnet Tests.dll WORK ARGUMENT". The test runner never comes here.</summary>
internal static class Program
{
    private static void Main(string[] arguments)
    {
        switch (arguments)
        {
            case ["write-preferences", var folder]: PreferencesTests.WriteUntilKilled(folder); break;
            case ["wait-for-end", var folder]: PreferencesTests.WaitForEnd(folder); break;
            default: throw new ArgumentException("Run the tests with 'dotnet test'.");
        }
    }
}
