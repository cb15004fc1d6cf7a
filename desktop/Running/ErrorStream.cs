using Engine;

namespace Desktop;

/// <summary>Writes the game's log to standard error, so that standard output holds nothing but reports.</summary>
internal static class ErrorStream
{
    /// <summary>True to write messages, too. Otherwise only warnings and errors are written.</summary>
    public static bool Verbose;

    public static void Write(LogLevel level, string text)
    {
        if (level != LogLevel.Message) Console.Error.WriteLine($"{level}: {text}");
        else if (Verbose) Console.Error.WriteLine(text);
    }
}
