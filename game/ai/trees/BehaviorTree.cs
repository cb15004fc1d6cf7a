namespace FumbleStar;

/// <summary>
/// Plays a behaviour tree for the character on whose object it sits. The tree is asked from its top in every frame, unless time
/// stands still. Switched off, it keeps its place until it is switched on again.
/// </summary>
public sealed class BehaviorTree : Component
{
    private static readonly TreeVariables NoVariables = new();

    private readonly Dictionary<TreeAsset, TreeInstance> known = []; // whoever changes his position often changes his tree
    private TreeInstance? instance;

    public TreeAsset? Tree { get; private set; }

    public TreeVariables Variables => instance?.Variables ?? NoVariables;

    /// <summary>What became of the whole tree when it was last asked.</summary>
    public TaskResult Result => instance?.Root.Result ?? TaskResult.Inactive;

    /// <summary>Takes up a tree from its beginning, also the one that it has.</summary>
    public void Play(TreeAsset tree)
    {
        instance?.Reset();
        if (!known.TryGetValue(tree, out instance)) instance = known[tree] = tree.Create();
        Tree = tree;
    }

    /// <summary>The tasks that decided what the character does now.</summary>
    public void CollectActive(List<BehaviorTask> active) => instance?.Root.CollectActive(active);

    protected override void OnEnable() => instance?.Pause(false);
    protected override void OnDisable() => instance?.Pause(true);

    protected override void OnFrame()
    {
        if (Clock.Delta == 0 || Tree is null) return;
        if (Tree.Newest != Tree) TakeEdited(Tree.Newest);
        instance!.Tick(this);
    }

    /// <summary>What the variables held goes on to the new one.</summary>
    private void TakeEdited(TreeAsset tree)
    {
        var edited = tree.Create();
        edited.Variables.Take(Variables);
        instance!.Reset();
        (Tree, instance) = (tree, edited);
    }
}
