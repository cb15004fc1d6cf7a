namespace Tools;

/// <summary>Lists the commands for developers. To add one, write a <see cref="Command"/> and add it here.</summary>
public static class ToolsCommandLine
{
    public static readonly Command[] Commands =
    [
        new BenchCommand(), new MeasureCommand(), new CheckContentCommand(), new SheetCommand(),
        new SimulateCommand(), new CareersCommand(), new KicksCommand(), new ProgressCommand(), new PacksCommand(), new WanderCommand(),
        new ListenCommand(), new ServerCommand(), new TryServerCommand(),
    ];

    public static CommandLine Create() => new(new ToolsPlayCommand(), Commands);
}
