namespace Engine;

public sealed partial class World
{
    /// <summary>Requests to servers. Answers arrive at the start of a frame.</summary>
    public WebRequests Web { get; } = new();
}
