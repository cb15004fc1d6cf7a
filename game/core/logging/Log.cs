using System.Globalization;
using System.Runtime.CompilerServices;

namespace Orvane;

public enum LogMessageType { Message = 0, Warning = 1, Error = 2 }

/// <summary>
/// Writes log lines with time, object, method and line number, such as "08:41:07.093 {Ball} [Ball.Throw:57] caught". The class name is
/// taken from the file name. Code that logs often should first check a Debugging flag of its own, as building a line takes time.
/// </summary>
public static class Log
{
    /// <summary>False to suppress lines that have a <see cref="LogMessageType"/>.</summary>
    public static bool Debugging = true;

    /// <summary>Returns a log line without writing it.</summary>
    public static string Message(object? sender, string message,
        [CallerFilePath] string file = "", [CallerMemberName] string method = "") =>
        sender is null ? $"{Time()}Log Sender is NULL" : $"{Time()}{ObjectName(sender)} [{ClassIn(file)}.{method}] {message}";

    /// <summary>Writes a line, also to the log file if <see cref="LogFile.EnableLogging"/> is set.</summary>
    public static void Message(object? sender, string message, LogMessageType type,
        [CallerFilePath] string file = "", [CallerMemberName] string method = "", [CallerLineNumber] int lineNumber = 0)
    {
        if (!Debugging) return;
        var line = $"{Time()}{ObjectName(sender)} [{ClassIn(file)}.{method}:{lineNumber}] {message}";
        switch (type)
        {
            case LogMessageType.Message:
                LogFile.AppendIfEnabled(line);
                EngineLog.Message(line);
                break;
            case LogMessageType.Warning:
                LogFile.AppendIfEnabled($"*** WARNING : {line}");
                EngineLog.Warning(line);
                break;
            case LogMessageType.Error:
                LogFile.AppendIfEnabled($"*** ERROR : {line}");
                EngineLog.Error(line);
                break;
        }
    }

    /// <summary>Writes a message without object and method, even if <see cref="Debugging"/> is false.</summary>
    public static void Message(string message, bool includeTimeStamp)
    {
        var line = includeTimeStamp ? $"{Time()} {message}" : message;
        LogFile.AppendIfEnabled(line);
        EngineLog.Message(line);
    }

    public static void Exception(object? sender, Exception exception) => EngineLog.Error(exception.ToString());

    private static string Time() => DateTime.Now.ToString("HH:mm:ss.fff", CultureInfo.InvariantCulture);

    private static string ObjectName(object? sender) => sender is Component { Object: { } owner } ? $" {{{owner.Name}}}" : "";

    private static string ClassIn(string file)
    {
        var name = file[(file.LastIndexOfAny(['/', '\\']) + 1)..];
        return name[..name.IndexOf('.')];
    }
}
