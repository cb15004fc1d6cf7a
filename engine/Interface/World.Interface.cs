namespace Engine;

public sealed partial class World
{
    /// <summary>Handles the input of pointers and keys for the interface.</summary>
    public EventSystem Interface => field ??= new EventSystem(this);

    internal List<StackLayout> Stacks { get; } = [];
}
