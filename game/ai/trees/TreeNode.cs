namespace FumbleStar;

/// <summary>A place in a behaviour tree: a task, or something that decides which of the nodes below it have their turn.</summary>
public abstract class TreeNode
{
    /// <summary>What the tree's author calls it.</summary>
    public string Title { get; internal set; } = "";

    /// <summary>What became of it when it was last asked.</summary>
    public TaskResult Result { get; private set; }

    /// <summary>It asks a question that can be asked again at any time, while something after it runs.</summary>
    protected internal virtual bool IsTest => false;

    /// <summary>It has failed by a throw of the dice, which is not repeated as long as something else is done in its place.</summary>
    protected internal virtual bool FailureLasts => false;

    /// <summary>Starts it, or lets it go on.</summary>
    public TaskResult Tick()
    {
        if (Result != TaskResult.Running) OnStart();
        return Result = OnTick();
    }

    /// <summary>Something more urgent has taken its place. It has pressed its buttons already: leave them alone.</summary>
    internal void Abort()
    {
        if (Result != TaskResult.Running) return;
        Result = TaskResult.Inactive;
        OnAbort();
    }

    /// <summary>Its next tick begins anew.</summary>
    internal void Forget() => Result = TaskResult.Inactive;

    protected virtual void OnStart() { }
    protected abstract TaskResult OnTick();
    private protected virtual void OnAbort() { }

    /// <summary>Collects the tasks that decided what was done last.</summary>
    internal abstract void CollectActive(List<BehaviorTask> active);
}
