namespace FumbleStar;

/// <summary>
/// Base of behaviour tree tasks, which test or do something. Each character has task objects of its own. Their fields keep their values
/// from one run to the next. Public fields are settings, which the tree's text can set.
/// <list type="number">
/// <item><see cref="OnWake"/>: before the first tick after the tree was started; the variables have their values by then</item>
/// <item><see cref="TreeNode.OnStart"/>: when the task begins</item>
/// <item><see cref="TreeNode.OnTick"/>: in every frame in which the tree runs the task</item>
/// <item><see cref="OnPause"/>: when the tree is switched off and on again</item>
/// <item><see cref="OnReset"/>: when the character starts another tree, or the same one again; the variables have been reset</item>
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
