namespace Desktop;

/// <summary>Measures how fast the engine is on this machine.</summary>
public sealed class BenchCommand : Command
{
    public override string Name => "bench";
    public override string Summary => "Measures how fast the game is on this machine.";

    public override int Run(Arguments arguments)
    {
        return 0;
    }
}
