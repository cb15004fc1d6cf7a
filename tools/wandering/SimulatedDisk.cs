namespace Tools;

/// <summary>
/// The files of a simulated user's game and server. After a power cut, the next session starts with the files as they were at that moment.
/// </summary>
public sealed class SimulatedDisk : IDisposable
{
    private readonly string before = LocalStore.Folder;
    private TemporaryFolder folder = new();
    private TemporaryFolder? rescued;

    public SimulatedDisk() => LocalStore.MoveTo(folder.Path);

    /// <summary>Simulates a power cut: copies all files now, so that later writes, such as those of the closing game, get lost.</summary>
    public void LosePower()
    {
        LocalStore.Preferences.AwaitBackgroundFlush(); // otherwise chance would decide whether the last change is copied
        rescued = new TemporaryFolder();
        // Copies the database's journal (-wal) first. If an entry moves from the journal into the database meanwhile, both copies have it.
        // In the other order, neither would.
        var files = Directory.EnumerateFiles(folder.Path, "*", SearchOption.AllDirectories)
            .OrderByDescending(static file => file.EndsWith("-wal", StringComparison.Ordinal));
        foreach (var file in files)
        {
            var copy = rescued.File(Path.GetRelativePath(folder.Path, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            try { File.Copy(file, copy); }
            catch (FileNotFoundException) { } // a temporary file that was just deleted
        }
    }

    /// <summary>Replaces the files by the copy from the power cut, if there was one. Game and server must be closed.</summary>
    public void RestartAfterPowerLoss()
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
