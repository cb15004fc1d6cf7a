namespace Engine;

public sealed partial class World
{
    /// <summary>Random numbers for everything that influences the game. The same seed and input give the same match.</summary>
    public SeededRandom GameRandom { get; } = new((ulong)Random.Shared.NextInt64());

    /// <summary>Random numbers for effects that don't influence the game.</summary>
    public SeededRandom CosmeticRandom { get; } = new((ulong)Random.Shared.NextInt64());

    /// <summary>Seeds both generators.</summary>
    public void Seed(long number) => (GameRandom.State, CosmeticRandom.State) = ((ulong)number, ~(ulong)number);
}
