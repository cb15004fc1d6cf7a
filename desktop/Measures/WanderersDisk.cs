using Engine;
using FumbleStar;

namespace Desktop;

/// <summary>What a wanderer's game and office keep. When the power fails, the next evening begins with the files as they lay in that moment.</summary>
public sealed class WanderersDisk : IDisposable
{
    private readonly string before = LocalStore.Folder;
    private TemporaryFolder folder = new();
    private TemporaryFolder? rescued;

    public WanderersDisk() => LocalStore.MoveTo(folder.Path);

    /// <summary>Whatever is written from now on, as by a game that closes, is lost.</summary>
    public void LosePower()
    {
        rescued = new TemporaryFolder();
        // The database's journal comes first: what is taken over from it meanwhile is there twice, and nothing is missing.
        foreach (var file in Directory.EnumerateFiles(folder.Path, "*", SearchOption.AllDirectories).OrderByDescending(static file => file.EndsWith("-wal", StringComparison.Ordinal)))
        {
            var copy = rescued.File(Path.GetRelativePath(folder.Path, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            try { File.Copy(file, copy); }
            catch (FileNotFoundException) { } // It was only there for a moment.
        }
    }

    /// <summary>Game and office have closed.</summary>
    public void StartAnew()
    {
        if (rescued is null) return;
        LocalStore.MoveTo(rescued.Path);
        folder.Dispose();
        (folder, rescued) = (rescued, null);
    }

    public void Dispose()
    {
        LocalStore.MoveTo(before);
        rescued?.Dispose();
        folder.Dispose();
    }
}
