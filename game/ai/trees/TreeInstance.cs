namespace FumbleStar;

/// <summary>One character's own copy of a tree: its nodes, and the values that they share.</summary>
internal sealed class TreeInstance(TreeNode root, List<BehaviorTask> tasks, TreeVariables variables)
{
    private bool awake;

    public TreeNode Root => root;
    public TreeVariables Variables => variables;

    public void Tick(BehaviorTree tree)
    {
        if (!awake)
        {
            awake = true;
            foreach (var task in tasks) task.Wake(tree);
        }
        root.Tick();
    }

    public void Pause(bool paused)
    {
        if (!awake) return;
        foreach (var task in tasks) task.Pause(paused);
    }

    /// <summary>Resets the nodes, variables and tasks, so that the next tick starts from the beginning.</summary>
    public void Reset()
    {
        root.Abort();
        variables.Reset();
        foreach (var task in tasks) task.Reset();
        awake = false;
    }
}
