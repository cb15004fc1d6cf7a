namespace Engine;

/// <summary>
/// What an <see cref="Animator"/> plays and when: states with their clips, the rules that lead from one to another,
/// and layers that lie over them. It is written as a file in content/animations; NOTES.md there tells how.
/// </summary>
public sealed class StateMachine
{
    private static readonly Dictionary<string, StateMachine> Loaded = [];

    private readonly HashSet<string> reported = [];

    /// <summary>
    /// Parameters that the engine itself reads, in machines that have them: how fast a figure moves over the ground, where it points with
    /// its arms (forwards and up), and whether it lay on its back before it stands up.
    /// </summary>
    public const string RunVelocity = "RunVelocity", ArmX = "ArmX", ArmY = "ArmY", IsOnBack = "IsOnBack";

    internal StateMachine() { }

    public required string Name { get; init; }

    /// <summary>Units of its clips in one world unit.</summary>
    public float Unit { get; init; } = 1;

    /// <summary>Parameters that the game sets, with their initial values. True is 1, false is 0.</summary>
    public required OrderedDictionary<string, float> Parameters { get; init; }

    /// <summary>
    /// All names that <see cref="Animator.SetTrigger"/> accepts: the triggers of rules and overlays, and the names of states.
    /// </summary>
    public required IReadOnlySet<string> Triggers { get; init; }

    /// <summary>From the bottom up. The first moves the whole body, later ones what their clips have tracks for.</summary>
    public required IReadOnlyList<MachineLayer> Layers { get; init; }

    /// <summary>The states of the bottom layer by name.</summary>
    public OrderedDictionary<string, MachineState> States => ((StateLayer)Layers[0]).States;

    /// <summary>The machine of the file content/animations/NAME.json.</summary>
    public static StateMachine Load(string name)
    {
        if (Loaded.TryGetValue(name, out var machine)) return machine;
        var text = Resources.Text("animations/" + name) ?? throw new ArgumentException($"There is no state machine '{name}'.", nameof(name));
        return Loaded[name] = MachineReader.Read(name, text);
    }

    /// <summary>A machine from the text of such a file.</summary>
    public static StateMachine Parse(string name, string json) => MachineReader.Read(name, json);

    internal void ReportMissing(string kind, string name)
    {
        if (reported.Add(name)) EngineLog.Warning($"The state machine '{this}' has no {kind} '{name}'.");
    }

    public override string ToString() => Name;
}

public abstract record MachineLayer(string Name);

/// <summary>A layer that is always in one state.</summary>
public sealed record StateLayer(string Name, OrderedDictionary<string, MachineState> States, StateRule[] Rules) : MachineLayer(Name);

/// <summary>A layer of clips that play over the body from time to time.</summary>
/// <param name="Blend">Seconds to fade in and out.</param>
/// <param name="Overlays">Where several move the same bone, the first one wins.</param>
public sealed record OverlayLayer(string Name, float Blend, Overlay[] Overlays) : MachineLayer(Name);

public sealed record MachineState(string Name)
{
    /// <summary>Null: moves nothing.</summary>
    public AnimationClip? Clip { get; init; }

    /// <summary>Seconds to fade in.</summary>
    public float Blend { get; init; }

    /// <summary>Trigger that is fired when the clip has ended.</summary>
    public string? Then { get; init; }

    /// <summary>Limits of the playback speed, which follows the speed over the ground; null for a fixed speed.</summary>
    public (float Slowest, float Fastest)? Pace { get; init; }

    public Gait? Gait { get; init; }

    /// <summary>The clip for a figure that lay on its back, see <see cref="StateMachine.IsOnBack"/>.</summary>
    public AnimationClip? Back { get; init; }

    /// <summary>A parameter by which the speed is multiplied.</summary>
    public int? SpeedParameter { get; init; }
}

/// <summary>Another clip of a state, for other velocities over the ground.</summary>
/// <param name="Slower">It is for velocities below the limit and keeps in step with the state's own clip; otherwise for those above.</param>
public sealed record Gait(AnimationClip Clip, float Limit, bool Slower);

/// <summary>A parameter, by its place in the machine's list, that must have a value.</summary>
public readonly record struct Condition(int Parameter, float Value);

/// <summary>A transition from state to state.</summary>
/// <param name="On">The trigger; null for a transition that happens as soon as its conditions hold.</param>
/// <param name="From">The states that it can leave; null for all.</param>
/// <param name="To">Null: the trigger is ignored while the clip lasts.</param>
/// <param name="At">The share of the clip at which the new state begins.</param>
public sealed record StateRule(string? On, string[]? From, Condition[] If, string? To, float At);

/// <summary>A clip that lies over the body: for one pass after its trigger, or as long as the conditions hold.</summary>
/// <param name="From">The states of the body in which it can play; null for all.</param>
public sealed record Overlay(MachineState State, string? On, string[]? From, Condition[] If, Aim? Aim);

/// <summary>
/// Points bones at a target: each turns by its share of the target's angle above the horizon, which is kept within limits, in degrees.
/// </summary>
public sealed record Aim((string Bone, float Share)[] Bones, float Lowest, float Highest);
