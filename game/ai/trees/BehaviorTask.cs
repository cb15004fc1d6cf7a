namespace FumbleStar;

/// <summary>
/// A leaf of a behaviour tree, where something is tested or done. Each node of each character's tree has a task object of its
/// own, whose fields keep their values from one run to the next. Public fields are settings, which the tree's text can set.
/// <list type="number">
/// <item><see cref="OnWake"/>: once after the tree was given to its character, before the first tick; the variables have their values by then</item>
/// <item><see cref="TreeNode.OnStart"/>: whenever it begins, unless it is still running</item>
/// <item><see cref="TreeNode.OnTick"/>: in every frame in which it has its turn</item>
/// <item><see cref="OnPause"/>: when the tree is switched off and on again</item>
/// <item><see cref="OnReset"/>: when the tree is given to the character again, which may play for another team now; variables have been reset</item>
/// </list>
/// </summary>
public abstract class BehaviorTask : TreeNode
{
    /// <summary>Behaviour tree to which this task belongs.</summary>
    protected BehaviorTree Tree { get; private set; } = null!;

    protected Clock Clock => Tree.Clock;
    protected SeededRandom GameRandom => Tree.World.GameRandom;

    protected virtual void OnWake() { }
    protected virtual void OnPause(bool paused) { }
    protected virtual void OnReset() { }

    internal void Wake(BehaviorTree tree)
    {
        Tree = tree;
        OnWake();
    }

    internal void Pause(bool paused)
    {
        if (paused) StopWork();
        OnPause(paused);
    }

    internal void Reset()
    {
        StopWork();
        OnReset();
    }

    /// <summary>
    /// Routine that this task has started and that runs between its ticks; null if there is none. It is stopped when the task is aborted or
    /// the tree is switched off, so cleanup belongs in a "finally".
    /// </summary>
    protected Routine? Work { get; private set; }

    protected void StartWork(IEnumerator<Wait> body)
    {
        StopWork();
        Work = Tree.StartRoutine(body);
    }

    protected void StopWork()
    {
        Work?.Stop();
        Work = null;
    }

    private protected override void OnAbort() => StopWork();

    internal override void CollectActive(List<BehaviorTask> active)
    {
        if (!IsTest && Result is TaskResult.Success or TaskResult.Running) active.Add(this);
    }
}
