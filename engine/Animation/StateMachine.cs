namespace Engine;

/// <summary>
/// Defines what an <see cref="Animator"/> plays and when: states with their clips, rules for transitions, and layers over them. State
/// machines are files in content/animations, where NOTES.md describes their format.
/// </summary>
public sealed class StateMachine
{
    private static readonly Dictionary<string, StateMachine> Loaded = [];

    private readonly HashSet<string> reported = [];

    /// <summary>
    /// Parameters that the engine reads, if a state machine has them. RunVelocity is the speed over the ground. ArmX and ArmY are the
    /// direction in which the arms point, forwards and up. IsOnBack is true if the figure lies on its back.
    /// </summary>
    public const string RunVelocity = "RunVelocity", ArmX = "ArmX", ArmY = "ArmY", IsOnBack = "IsOnBack";

    internal StateMachine() { }

    public required string Name { get; init; }

    /// <summary>Number of body units in a world unit. Body units are the length unit of animation clips.</summary>
    public float Unit { get; init; } = 1;

    /// <summary>Parameters that the game sets, with their initial values. True is 1, false is 0.</summary>
    public required OrderedDictionary<string, float> Parameters { get; init; }

    /// <summary>
    /// All names that <see cref="Animator.SetTrigger"/> accepts: the triggers of rules and overlays, and the names of states.
    /// </summary>
    public required IReadOnlySet<string> Triggers { get; init; }

    /// <summary>
    /// Layers from the bottom up. The first moves the whole body, later ones only the bones that their clips have tracks for.
    /// </summary>
    public required IReadOnlyList<MachineLayer> Layers { get; init; }

    /// <summary>The states of the bottom layer by name.</summary>
    public OrderedDictionary<string, MachineState> States => ((StateLayer)Layers[0]).States;

    /// <summary>Loads a state machine from content/animations/NAME.json.</summary>
    public static StateMachine Load(string name)
    {
        if (Loaded.TryGetValue(name, out var machine)) return machine;
        var text = Resources.Text("animations/" + name)
            ?? throw new ArgumentException($"There is no state machine '{name}'.", nameof(name));
        return Loaded[name] = MachineReader.Read(name, text);
    }

    /// <summary>Reads a state machine from JSON text, in the format of its files.</summary>
    public static StateMachine Parse(string name, string json) => MachineReader.Read(name, json);

    internal void ReportMissing(string kind, string name)
    {
        if (reported.Add(name)) EngineLog.Warning($"The state machine '{this}' has no {kind} '{name}'.");
    }

    public override string ToString() => Name;
}

public abstract record MachineLayer(string Name);

/// <summary>A layer with states, of which one is always active.</summary>
public sealed record StateLayer(string Name, OrderedDictionary<string, MachineState> States, StateRule[] Rules) : MachineLayer(Name);

/// <summary>A layer of clips that can play over the bottom layer.</summary>
/// <param name="Blend">Seconds to fade in and out.</param>
/// <param name="Overlays">The clips and their conditions. If several move the same bone, the first one in the list counts.</param>
public sealed record OverlayLayer(string Name, float Blend, Overlay[] Overlays) : MachineLayer(Name);

public sealed record MachineState(string Name)
{
    /// <summary>The clip that the state plays; null for a state that moves nothing.</summary>
    public AnimationClip? Clip { get; init; }

    /// <summary>Seconds in which the state fades in.</summary>
    public float Blend { get; init; }

    /// <summary>Trigger that is fired when the clip has ended; null for none.</summary>
    public string? EndTrigger { get; init; }

    /// <summary>
    /// Lowest and highest playback speed; 1 is the clip's normal speed. Between them, the playback speed matches the figure's running
    /// speed, so that its feet don't slide. Null to ignore the running speed.
    /// </summary>
    public (float Slowest, float Fastest)? SpeedLimits { get; init; }

    public SpeedVariant? SpeedVariant { get; init; }

    /// <summary>The clip to play instead of <see cref="Clip"/> if <see cref="StateMachine.IsOnBack"/> is set; null for none.</summary>
    public AnimationClip? BackClip { get; init; }

    /// <summary>Index of a parameter by which the playback speed is multiplied; null for none.</summary>
    public int? SpeedParameter { get; init; }
}

/// <summary>A second clip of a state, for running speeds below or above a limit in world units per second.</summary>
/// <param name="Slower">True to play this clip below the limit, synchronised with the first clip. False to play it above the limit.</param>
public sealed record SpeedVariant(AnimationClip Clip, float Limit, bool Slower);

/// <summary>A condition that is met if the parameter with this index has this value.</summary>
public readonly record struct Condition(int Parameter, float Value);

/// <summary>A transition between states.</summary>
/// <param name="On">The trigger; null for a transition that happens as soon as its conditions hold.</param>
/// <param name="From">The states in which it applies; null for all.</param>
/// <param name="To">The new state. Null to ignore the trigger while the clip of the current state is still playing.</param>
/// <param name="At">Start position in the clip of the new state: 0 for its beginning, 1 for its end.</param>
public sealed record StateRule(string? On, string[]? From, Condition[] If, string? To, float At);

/// <summary>A clip that plays over the bottom layer: once after a trigger, or as long as its conditions are met.</summary>
/// <param name="From">The states of the bottom layer in which it can play; null for all.</param>
public sealed record Overlay(MachineState State, string? On, string[]? From, Condition[] If, Aim? Aim);

/// <summary>
/// Points bones in the direction of <see cref="StateMachine.ArmX"/> and <see cref="StateMachine.ArmY"/>. Each bone turns by a share of the
/// direction's angle above the horizontal. That angle is limited to the range from Lowest to Highest, in degrees.
/// </summary>
public sealed record Aim((string Bone, float Share)[] Bones, float Lowest, float Highest);
