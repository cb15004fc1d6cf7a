namespace Engine;

/// <summary>The folder in which a program keeps what belongs to its user, where each system expects it.</summary>
public static class UserFolder
{
    /// <summary>The environment variable that names another folder, so that tests and scripted runs never touch the user's own.</summary>
    public const string Override = "GAME_USER_FOLDER";

    public static string Of(string program)
    {
        var chosen = Environment.GetEnvironmentVariable(Override);
        if (!string.IsNullOrEmpty(chosen)) return chosen;
        var folder = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return Path.Combine(folder, program);
    }
}
