using System.Runtime.CompilerServices;
using Engine;

// Worlds run one after another: the game's services are static.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Tests;

internal static class TestSetup
{
    /// <summary>What the game keeps while it is tested stays away from what it keeps for who tests it.</summary>
    [ModuleInitializer]
    internal static void UseOwnFolder()
    {
        if (Environment.GetEnvironmentVariable(UserFolder.Override) is { Length: > 0 }) return; // a program started by a test
        var folder = Path.Combine(AppContext.BaseDirectory, "user");
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
        Environment.SetEnvironmentVariable(UserFolder.Override, folder);
    }
}
