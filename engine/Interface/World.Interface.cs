namespace Engine;

public sealed partial class World
{
    /// <summary>What pointers and keys do to the interface.</summary>
    public EventSystem Interface => field ??= new EventSystem(this);

    /// <summary>Rectangles that wait to be laid out, and those that are being laid out.</summary>
    internal List<RectTransform> PendingLayouts { get; } = [];
    internal List<RectTransform> WorkingLayouts { get; } = [];
}
