namespace FumbleStar;

/// <summary>What the game keeps on this machine between two runs. Passwords and tokens belong to <see cref="Secrets"/>, all else to the preferences.</summary>
public static class LocalStore
{
    public static string Folder { get; } = UserFolder.Of("fumblestar");

    public static Preferences Preferences { get; } = new(Folder);
    public static SecretStore Secrets { get; } = new(Folder);

    static LocalStore() => Saving.Ending += Secrets.Flush;

    /// <summary>Where a file is kept that can be had again at any time.</summary>
    public static string CachePath(string name) => Path.Combine(Folder, "cache", name);
}
