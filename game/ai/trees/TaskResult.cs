namespace FumbleStar;

/// <summary>Result of a node of a behaviour tree.</summary>
public enum TaskResult
{
    /// <summary>The node has not been ticked yet, or was aborted.</summary>
    Inactive = 0,
    Failure = 1,
    Success = 2,

    /// <summary>The node needs more time.</summary>
    Running = 3,
}
