using Engine;

namespace Desktop;

/// <summary>Takes what the game says, so that reports on the other stream stay clean.</summary>
internal static class ErrorStream
{
    /// <summary>Nothing but warnings and errors is worth a line, as where hundreds of matches begin.</summary>
    public static bool OnlyFaults;

    public static void Write(LogLevel level, string text)
    {
        if (level != LogLevel.Message) Console.Error.WriteLine($"{level}: {text}");
        else if (!OnlyFaults) Console.Error.WriteLine(text);
    }
}
