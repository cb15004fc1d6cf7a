namespace Engine;

/// <summary>How a scene is made: its objects, and what has to be fetched before, one step a frame.</summary>
public sealed record SceneRecipe(Action<Scene> Build, Func<IEnumerable<Action>>? Prepare = null);

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneLoad : IOperation
{
    private const float Prepared = 0.9f; // of the progress

    private readonly List<Action>? steps;
    private int stepsDone;

    internal SceneLoad(string name, bool additive, bool overFrames, SceneRecipe recipe)
    {
        Name = name;
        Additive = additive;
        Recipe = recipe;
        if (overFrames) steps = (recipe.Prepare?.Invoke() ?? []).ToList();
    }

    public string Name { get; }
    public bool Additive { get; }
    internal SceneRecipe Recipe { get; }

    /// <summary>0 to 1. It stands at 0.9 until the scene may be activated.</summary>
    public float Progress { get; private set; }

    /// <summary>All has been fetched, so that it can be activated at any moment.</summary>
    public bool IsPrepared => Progress >= Prepared;

    /// <summary>Set to false to hold a prepared scene back until the moment is right.</summary>
    public bool AllowActivation { get; set; } = true;

    public bool Done { get; private set; }

    /// <summary>Does a frame's share of the preparation; true when the scene can be built now.</summary>
    internal bool Advance()
    {
        if (steps is null) return true;
        if (stepsDone < steps.Count)
        {
            try { steps[stepsDone++](); }
            catch (Exception fault) { World.LogException(fault, null, $"scene {Name}"); }
            Progress = Prepared * stepsDone / steps.Count;
            return false;
        }
        Progress = Prepared;
        return AllowActivation;
    }

    internal void Finish()
    {
        Progress = 1;
        Done = true;
    }
}
