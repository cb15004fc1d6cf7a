namespace FumbleStar;

/// <summary>Node that changes the result of its child.</summary>
public abstract class Decorator(TreeNode child) : TreeNode
{
    protected readonly TreeNode child = child;

    protected internal override bool IsTest => child.IsTest;
    protected internal override bool FailureLasts => child.FailureLasts;
    private protected override void OnAbort() => child.Abort();
    internal override void CollectActive(List<BehaviorTask> active) => child.CollectActive(active);
}

/// <summary>Succeeds if its child fails, and the reverse.</summary>
public sealed class Inverter(TreeNode child) : Decorator(child)
{
    protected override TaskResult OnTick() => child.Tick() switch
    {
        TaskResult.Success => TaskResult.Failure,
        TaskResult.Failure => TaskResult.Success,
        var result => result,
    };
}

/// <summary>Returns a fixed result when its child has finished, whether the child has succeeded or failed.</summary>
public sealed class ForcedResult(TreeNode child, TaskResult result) : Decorator(child)
{
    protected override TaskResult OnTick() => child.Tick() == TaskResult.Running ? TaskResult.Running : result;
}

/// <summary>Runs its child several times, or forever. Each run begins one tick after the end of the previous run.</summary>
public sealed class Repeat(TreeNode child, int times) : Decorator(child)
{
    public const int ForEver = 0;

    private int finishedRuns;

    protected internal override bool IsTest => false;

    protected override void OnStart() => finishedRuns = 0;

    protected override TaskResult OnTick()
    {
        if (child.Tick() != TaskResult.Running && ++finishedRuns == times) return TaskResult.Success;
        return TaskResult.Running;
    }
}
