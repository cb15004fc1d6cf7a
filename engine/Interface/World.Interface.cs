namespace Engine;

public sealed partial class World
{
    /// <summary>Handles the input of pointers and keys for the interface.</summary>
    public EventSystem Interface => field ??= new EventSystem(this);

    /// <summary>Rectangles that are queued for a new layout.</summary>
    internal List<RectTransform> PendingLayouts { get; } = [];
    internal List<RectTransform> WorkingLayouts { get; } = [];
}
