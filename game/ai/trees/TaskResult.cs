namespace FumbleStar;

/// <summary>What became of a node of a behaviour tree.</summary>
public enum TaskResult
{
    /// <summary>It has not been asked yet, or was aborted.</summary>
    Inactive = 0,
    Failure = 1,
    Success = 2,

    /// <summary>It needs more time.</summary>
    Running = 3,
}
