namespace Tools;

/// <summary>
/// Replaces the user's files by those of a new user, in a temporary folder that is deleted at the end. So scripted runs always start in the
/// same state, and don't change the user's own settings and progress. Has no effect if an environment variable sets the user's folder.
/// </summary>
internal sealed class FreshUserFolder : IDisposable
{
    private readonly TemporaryFolder? folder;

    public FreshUserFolder()
    {
        if (Environment.GetEnvironmentVariable(UserFolder.Override) is { Length: > 0 }) return; // the caller has chosen a folder
        folder = new TemporaryFolder();
        Environment.SetEnvironmentVariable(UserFolder.Override, folder.Path); // also for programs that this one starts
        LocalStore.MoveTo(folder.Path);
        // With the best quality, pictures are the same on every machine.
        LocalStore.Preferences.SetInt(FS2Settings.SETTINGS_QUALITY, QualitySettingsController.BestLevel);
    }

    public void Dispose()
    {
        if (folder is null) return;
        LocalStore.Preferences.Dispose();
        folder.Dispose();
    }
}
