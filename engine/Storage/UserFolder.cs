namespace Engine;

/// <summary>Finds the folder for the user's settings and saved games.</summary>
public static class UserFolder
{
    /// <summary>
    /// Name of the environment variable that chooses another folder for these files. Tests and scripted runs set it, so that the user's own
    /// files stay unchanged.
    /// </summary>
    public const string Override = "GAME_USER_FOLDER";

    /// <summary>Returns the folder from <see cref="Override"/>, or else the program's folder for local application data.</summary>
    public static string Of(string program)
    {
        var chosen = Environment.GetEnvironmentVariable(Override);
        if (!string.IsNullOrEmpty(chosen)) return chosen;
        var folder = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return Path.Combine(folder, program);
    }
}
