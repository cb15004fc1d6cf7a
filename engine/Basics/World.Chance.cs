namespace Engine;

public sealed partial class World
{
    /// <summary>What decides how things go draws from here: the same state, the same course.</summary>
    public Chance Chance { get; } = new((ulong)Random.Shared.NextInt64());

    /// <summary>What only decorates draws from here, so that it never changes how things go.</summary>
    public Chance ShowChance { get; } = new((ulong)Random.Shared.NextInt64());

    /// <summary>Lets both begin anew: the same number, the same run.</summary>
    public void Seed(long number) => (Chance.State, ShowChance.State) = ((ulong)number, ~(ulong)number);
}
