using Desktop;
using Engine;
using FumbleStar;

// What the game says goes to the error stream, so that reports on the other stay clean.
EngineLog.Written += static (level, text) =>
    Console.Error.WriteLine(level == LogLevel.Message ? text : $"{level}: {text}");

LargeBlocks.GiveBackWhenFreed();
try
{
    var result = Commands.Run(args);
    return result == 0 && EngineLog.ErrorCount > 0 ? 1 : result;
}
catch (Exception fault) when (fault is UsageException or NoScreenException or MatchOrderException)
{
    Console.Error.WriteLine(fault.Message);
    return 2;
}
catch (Exception fault)
{
    EngineLog.Error(fault.ToString());
    return 1;
}
