namespace FumbleStar;

/// <summary>
/// Runs a behaviour tree for the character on the same object. The tree is ticked from its root in every frame, unless the game is paused.
/// While this component is disabled, the tree keeps its state.
/// </summary>
public sealed class BehaviorTree : Component
{
    private static readonly TreeVariables NoVariables = new();

    private readonly Dictionary<TreeAsset, TreeInstance> instanceCache = []; // cached, as characters often switch between trees
    private TreeInstance? instance;

    public TreeAsset? Tree { get; private set; }

    public TreeVariables Variables => instance?.Variables ?? NoVariables;

    /// <summary>Result of the tree's last tick.</summary>
    public TaskResult Result => instance?.Root.Result ?? TaskResult.Inactive;

    /// <summary>Starts a tree from its root, even if it is running already.</summary>
    public void Play(TreeAsset tree)
    {
        instance?.Reset();
        if (!instanceCache.TryGetValue(tree, out instance)) instance = instanceCache[tree] = tree.Create();
        Tree = tree;
    }

    /// <summary>Adds to a list the tasks that decided what the character does now.</summary>
    public void CollectActive(List<BehaviorTask> active) => instance?.Root.CollectActive(active);

    protected override void OnEnable() => instance?.Pause(false);
    protected override void OnDisable() => instance?.Pause(true);

    protected override void OnFrame()
    {
        if (Clock.Delta == 0 || Tree is null) return;
        if (Tree.Newest != Tree) SwitchToEdited(Tree.Newest);
        instance!.Tick(this);
    }

    /// <summary>Switches to the new version of a tree whose file was edited. The variables keep their values.</summary>
    private void SwitchToEdited(TreeAsset tree)
    {
        var edited = tree.Create();
        edited.Variables.CopyFrom(Variables);
        instance!.Reset();
        (Tree, instance) = (tree, edited);
    }
}
