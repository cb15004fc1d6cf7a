using Engine;

namespace Desktop;

/// <summary>Writes the game's log to standard error, so that standard output holds nothing but reports.</summary>
internal static class ErrorStream
{
    /// <summary>True to write only warnings and errors, as in simulations of hundreds of matches.</summary>
    public static bool OnlyFaults;

    public static void Write(LogLevel level, string text)
    {
        if (level != LogLevel.Message) Console.Error.WriteLine($"{level}: {text}");
        else if (!OnlyFaults) Console.Error.WriteLine(text);
    }
}
