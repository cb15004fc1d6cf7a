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

/// <summary>Node of a behaviour tree: a task, or a node that decides which of its children run.</summary>
public abstract class TreeNode
{
    /// <summary>Title in the tree's text; for tasks, their name.</summary>
    public string Title { get; internal set; } = "";

    /// <summary>Result of the last tick.</summary>
    public TaskResult Result { get; private set; }

    /// <summary>
    /// True if the node only tests something. A <see cref="Sequence"/> repeats such tests in each tick while a later child runs.
    /// </summary>
    protected internal virtual bool IsTest => false;

    /// <summary>
    /// True for random tests. After such a test has failed, a <see cref="Selector"/> doesn't repeat it while a later child runs. Otherwise,
    /// one of the repetitions would soon succeed.
    /// </summary>
    protected internal virtual bool FailureLasts => false;

    /// <summary>Starts the node, or continues it if it is running.</summary>
    public TaskResult Tick()
    {
        if (Result != TaskResult.Running) OnStart();
        return Result = OnTick();
    }

    /// <summary>
    /// Stops a running node. The character's buttons stay as they are, because another node may have pressed them already.
    /// </summary>
    internal void Abort()
    {
        if (Result != TaskResult.Running) return;
        Result = TaskResult.Inactive;
        OnAbort();
    }

    /// <summary>Makes the next tick start from the beginning.</summary>
    internal void ClearResult() => Result = TaskResult.Inactive;

    protected virtual void OnStart() { }
    protected abstract TaskResult OnTick();
    private protected virtual void OnAbort() { }

    /// <summary>Adds to a list the tasks that determined the character's last action.</summary>
    internal abstract void CollectActive(List<BehaviorTask> active);
}
