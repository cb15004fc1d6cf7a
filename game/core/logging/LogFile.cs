namespace Orvane;

/// <summary>Appends the lines of <see cref="Log"/> to a file if <see cref="EnableLogging"/> is set.</summary>
public static class LogFile
{
    private static string _logFilePath = "Assets/Resources/DebugLog.txt";

    public static bool EnableLogging;

    public static string Path
    {
        get => _logFilePath;
        set => _logFilePath = value;
    }

    /// <summary>Appends a line to the file. Throws an exception if that fails.</summary>
    public static void LogMessage(string message) => File.AppendAllText(Path, message + Environment.NewLine);

    internal static void AppendIfEnabled(string line)
    {
        if (EnableLogging) LogMessage(line);
    }
}
