namespace Orvane;

/// <summary>Keeps what <see cref="Log"/> writes, if anybody wants it.</summary>
public static class LogFile
{
    private static string _logFilePath = "Assets/Resources/DebugLog.txt";

    public static bool EnableLogging;

    public static string Path
    {
        get => _logFilePath;
        set => _logFilePath = value;
    }

    /// <summary>A file that can't be written is the caller's problem.</summary>
    public static void LogMessage(string message) => File.AppendAllText(Path, message + Environment.NewLine);

    internal static void Take(string line)
    {
        if (EnableLogging) LogMessage(line);
    }
}
