namespace FumbleStar;

/// <summary>Node that ticks several child nodes.</summary>
public abstract class Composite(TreeNode[] children) : TreeNode
{
    protected readonly TreeNode[] children = children;

    protected internal override bool IsTest { get; } = Array.TrueForAll(children, static child => child.IsTest);
}

/// <summary>
/// Runs the first child that doesn't fail. Every tick tries the children in order, even while one of them runs. If an earlier child no
/// longer fails, the running child is aborted. Random tests that failed aren't repeated while a later child runs.
/// </summary>
public sealed class Selector(params TreeNode[] children) : Composite(children)
{
    private TreeNode? chosen;

    protected internal override bool FailureLasts => Array.TrueForAll(children, static child => child.FailureLasts);

    protected override TaskResult OnTick()
    {
        var running = chosen is { Result: TaskResult.Running } ? chosen : null;
        foreach (var child in children)
        {
            if (child == running) running = null;
            else if (running is not null && child is { Result: TaskResult.Failure, FailureLasts: true }) continue;
            var result = child.Tick();
            if (result == TaskResult.Failure) continue;
            if (chosen != child) chosen?.Abort();
            chosen = child;
            return result;
        }
        chosen = null;
        return TaskResult.Failure;
    }

    private protected override void OnAbort() => chosen?.Abort();
    internal override void CollectActive(List<BehaviorTask> active) => chosen?.CollectActive(active);
}

/// <summary>
/// Runs its children one after the other until one fails. While a child runs, the tests before it are repeated every tick. If a test no
/// longer succeeds, the running child is aborted. Finished actions aren't repeated.
/// </summary>
public sealed class Sequence(params TreeNode[] children) : Composite(children)
{
    private int currentIndex;

    protected internal override bool FailureLasts => children[currentIndex].FailureLasts;

    protected override void OnStart() => currentIndex = 0;

    protected override TaskResult OnTick()
    {
        if (!TestsStillHold()) return TaskResult.Failure;
        while (true)
        {
            var result = children[currentIndex].Tick();
            if (result != TaskResult.Success || currentIndex == children.Length - 1) return result;
            currentIndex++;
        }
    }

    private bool TestsStillHold()
    {
        for (var i = 0; i < currentIndex; i++)
        {
            if (!children[i].IsTest || children[i].Tick() == TaskResult.Success) continue;
            children[currentIndex].Abort();
            currentIndex = i;
            return false;
        }
        return true;
    }

    private protected override void OnAbort() => children[currentIndex].Abort();
    internal override void CollectActive(List<BehaviorTask> active) => children[currentIndex].CollectActive(active);
}

/// <summary>Runs all children at the same time. Succeeds when all have succeeded. If one fails, the others are aborted.</summary>
public sealed class Parallel(params TreeNode[] children) : Composite(children)
{
    protected override void OnStart()
    {
        foreach (var child in children) child.ClearResult();
    }

    protected override TaskResult OnTick()
    {
        var result = TaskResult.Success;
        foreach (var child in children)
        {
            if (child.Result == TaskResult.Success) continue;
            switch (child.Tick())
            {
                case TaskResult.Failure:
                    OnAbort();
                    return TaskResult.Failure;
                case TaskResult.Running:
                    result = TaskResult.Running;
                    break;
            }
        }
        return result;
    }

    private protected override void OnAbort()
    {
        foreach (var child in children) child.Abort();
    }

    internal override void CollectActive(List<BehaviorTask> active)
    {
        foreach (var child in children) child.CollectActive(active);
    }
}
