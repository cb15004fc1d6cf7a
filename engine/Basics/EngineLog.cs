namespace Engine;

public enum LogLevel { Message, Warning, Error }

/// <summary>The log of the whole program. Any thread can use it.</summary>
public static class EngineLog
{
    private static readonly Lock Gate = new();

    /// <summary>Raised for every log entry.</summary>
    public static event Action<LogLevel, string>? Written;

    /// <summary>Number of errors logged since the program started.</summary>
    public static int ErrorCount { get; private set; }

    public static void Message(string text) => Write(LogLevel.Message, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    public static void Write(LogLevel level, string text)
    {
        lock (Gate)
        {
            if (level == LogLevel.Error) ErrorCount++;
            Written?.Invoke(level, text);
        }
    }
}
