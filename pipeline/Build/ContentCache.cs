namespace Pipeline;

/// <summary>
/// Cache of build outputs by their keys, shared by all clones of the repository on a user's account. If it can't be read or written, builds
/// only take longer.
/// </summary>
public sealed class ContentCache
{
    private static readonly TimeSpan MaxUnusedTime = TimeSpan.FromDays(14);

    private readonly string folder = Path.Combine(UserCacheFolder(), "fumblestar");

    /// <summary>Copies the output with this key into a folder. Returns false if the cache doesn't have it or can't be read.</summary>
    public bool TryCopyTo(string target, string key)
    {
        var kept = Path.Combine(folder, key);
        if (!Directory.Exists(kept)) return false;
        return Try(() =>
        {
            CopyFiles(kept, target);
            Directory.SetLastWriteTimeUtc(kept, DateTime.UtcNow);
        });
    }

    /// <summary>
    /// Stores an output. It is copied under a unique name first, as several builds may store the same one at the same time.
    /// </summary>
    public void Store(string made, string key) => Try(() =>
    {
        var copy = Directory.CreateDirectory(Path.Combine(folder, $"{key}.{Guid.NewGuid():N}")).FullName;
        CopyFiles(made, copy);
        var kept = Path.Combine(folder, key);
        if (Directory.Exists(kept)) Directory.Delete(copy, recursive: true);
        else Directory.Move(copy, kept);
    });

    public void DeleteUnused() => Try(() =>
    {
        foreach (var kept in Directory.EnumerateDirectories(folder))
            if (DateTime.UtcNow - Directory.GetLastWriteTimeUtc(kept) > MaxUnusedTime) Directory.Delete(kept, recursive: true);
    });

    private static bool Try(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private static void CopyFiles(string from, string to)
    {
        foreach (var file in Directory.EnumerateFiles(from)) File.Copy(file, Path.Combine(to, Path.GetFileName(file)), overwrite: true);
    }

    private static string UserCacheFolder()
    {
        if (Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { } folder && Path.IsPathFullyQualified(folder)) return folder;
        if (OperatingSystem.IsWindows()) return Path.GetTempPath(); // not LocalApplicationData, where the game keeps its users
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        return Path.Combine(home, OperatingSystem.IsMacOS() ? "Library/Caches" : ".cache");
    }
}
