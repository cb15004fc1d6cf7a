namespace Engine;

public sealed partial class World
{
    /// <summary>Requests to servers. Their answers arrive at the start of a frame; what is under way ends with the world.</summary>
    public WebRequests Web { get; } = new();
}
