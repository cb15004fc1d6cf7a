namespace Engine;

public sealed partial class World
{
    /// <summary>What the players do.</summary>
    public Input Input { get; } = new();
}
