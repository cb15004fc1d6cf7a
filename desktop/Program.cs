using System.Globalization;
using Desktop;
using Engine;
using FumbleStar;

// Numbers and dates look the same in every language, even if an environment variable of .NET switches off InvariantGlobalization.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
EngineLog.Written += ErrorStream.Write;

NativeHeap.ReturnLargeBlocksWhenFreed();
try
{
    var result = Commands.Run(args);
    return result == 0 && EngineLog.ErrorCount > 0 ? 1 : result;
}
catch (Exception fault) when (fault is UsageException or NoScreenException or MatchConfigException)
{
    Console.Error.WriteLine(fault.Message);
    return 2;
}
catch (Exception fault)
{
    EngineLog.Error(fault.ToString());
    return 1;
}
