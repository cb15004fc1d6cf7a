namespace Engine;

/// <summary>
/// Defines how a scene is loaded. The steps that Prepare returns load its content, then Build creates its objects. Only
/// Scenes.LoadOverFrames runs the steps, one in each frame.
/// </summary>
public sealed record SceneDefinition(Action<Scene> Build, Func<IEnumerable<Action>>? Prepare = null);

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneLoad : IOperation
{
    private const float Prepared = 0.9f; // progress when all steps of Prepare are done

    private readonly List<Action>? steps;
    private int stepsDone;

    internal SceneLoad(string name, bool additive, bool overFrames, SceneDefinition definition)
    {
        Name = name;
        Additive = additive;
        Definition = definition;
        if (overFrames) steps = (definition.Prepare?.Invoke() ?? []).ToList();
    }

    public string Name { get; }
    public bool Additive { get; }
    internal SceneDefinition Definition { get; }

    /// <summary>Progress from 0 to 1. It stays at 0.9 until <see cref="AllowActivation"/> is true.</summary>
    public float Progress { get; private set; }

    /// <summary>True if all content has been loaded, so the scene can be built at any moment.</summary>
    public bool IsPrepared => Progress >= Prepared;

    /// <summary>False makes <see cref="Scenes.LoadOverFrames"/> wait before it builds the scene.</summary>
    public bool AllowActivation { get; set; } = true;

    public bool Done { get; private set; }

    /// <summary>Runs the next step of Prepare. Returns true when the scene can be built.</summary>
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
