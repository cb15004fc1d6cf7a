namespace Engine;

public sealed partial class World
{
    /// <summary>Random numbers for everything that decides the course of the game. The same state gives the same course.</summary>
    public SeededRandom GameRandom { get; } = new((ulong)Random.Shared.NextInt64());

    /// <summary>Random numbers for decoration, which must never change the course of the game.</summary>
    public SeededRandom CosmeticRandom { get; } = new((ulong)Random.Shared.NextInt64());

    /// <summary>Seeds both sources. The same number gives the same run.</summary>
    public void Seed(long number) => (GameRandom.State, CosmeticRandom.State) = ((ulong)number, ~(ulong)number);
}
