namespace Engine;

public sealed partial class World
{
    /// <summary>Keys, pointers and actions of the players.</summary>
    public Input Input { get; } = new();
}
