using System.Text.Json;

namespace Engine;

/// <summary>Reads state machines from JSON. content/animations/NOTES.md describes the format.</summary>
internal sealed class MachineReader
{
    private readonly JsonElement machine;
    private readonly Dictionary<string, AnimationClip> ownClips = [];
    private readonly OrderedDictionary<string, float> parameters = [];

    private MachineReader(JsonElement machine) => this.machine = machine;

    public static StateMachine Read(string name, string json)
    {
        try
        {
            var options = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
            using var document = JsonDocument.Parse(json, options);
            return new MachineReader(document.RootElement).Read(name);
        }
        catch (Exception fault) when (fault is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            throw new FormatException($"The state machine '{name}' cannot be read: {fault.Message}", fault);
        }
    }

    private StateMachine Read(string name)
    {
        if (machine.TryGetProperty("clips", out var clips))
            foreach (var clip in clips.EnumerateArray().Select(ClipReader.Read)) ownClips.Add(clip.Name, clip);
        if (machine.TryGetProperty("parameters", out var given))
            foreach (var parameter in given.EnumerateObject()) parameters.Add(parameter.Name, ReadNumber(parameter.Value));

        var layers = new List<MachineLayer> { ReadStates("body", machine) };
        if (machine.TryGetProperty("layers", out var more)) layers.AddRange(more.EnumerateArray().Select(ReadLayer));
        return new StateMachine
        {
            Name = name,
            Unit = machine.TryGetProperty("unit", out var unit) ? unit.GetSingle() : 1,
            Parameters = parameters,
            Triggers = layers.SelectMany(TriggersOf).OfType<string>().ToHashSet(),
            Layers = layers,
        };
    }

    private static IEnumerable<string?> TriggersOf(MachineLayer layer) => layer switch
    {
        StateLayer states => states.States.Keys.Concat(states.Rules.Select(rule => rule.On)),
        OverlayLayer overlays => overlays.Overlays.Select(overlay => overlay.On),
        _ => [],
    };

    private MachineLayer ReadLayer(JsonElement layer)
    {
        var name = layer.GetProperty("name").GetString()!;
        return layer.TryGetProperty("plays", out var plays)
            ? new OverlayLayer(name, Number(layer, "blend"), [.. plays.EnumerateArray().Select(ReadOverlay)])
            : ReadStates(name, layer);
    }

    /// <summary>
    /// Reads the states of a layer. If the layer has no "states" in the file, each clip of the file becomes a state of the same name.
    /// </summary>
    private StateLayer ReadStates(string name, JsonElement layer)
    {
        var states = new OrderedDictionary<string, MachineState>();
        if (layer.TryGetProperty("states", out var given))
            foreach (var state in given.EnumerateObject()) states.Add(state.Name, ReadState(state.Name, state.Value));
        else
            foreach (var clip in ownClips.Values) states.Add(clip.Name, new MachineState(clip.Name) { Clip = clip });

        StateRule[] rules = layer.TryGetProperty("rules", out var list) ? [.. list.EnumerateArray().Select(ReadRule)] : [];
        if (states.Count == 0) throw new JsonException($"The layer '{name}' has no states.");
        foreach (var target in rules.SelectMany(rule => (string?[])[rule.To, .. rule.From ?? []]))
            if (target is not null && !states.ContainsKey(target))
                throw new JsonException($"A rule names the state '{target}', which does not exist.");
        foreach (var state in states.Values)
            if (state.EndTrigger is { } then && !states.ContainsKey(then) && !rules.Any(rule => rule.On == then))
                throw new JsonException($"The state '{state.Name}' is followed by '{then}', which does not exist.");
        return new StateLayer(name, states, rules);
    }

    private MachineState ReadState(string name, JsonElement state) => new(name)
    {
        Clip = Text(state, "clip") is { } clip ? Clip(clip) : ownClips.GetValueOrDefault(name),
        Blend = Number(state, "blend"),
        EndTrigger = Text(state, "then"),
        SpeedLimits = state.TryGetProperty("pace", out var pace) ? (pace[0].GetSingle(), pace[1].GetSingle()) : null,
        SpeedVariant = state.TryGetProperty("slow", out var slow) ? ReadSpeedVariant(slow, slower: true)
            : state.TryGetProperty("walk", out var walk) ? ReadSpeedVariant(walk, slower: false)
            : null,
        BackClip = Text(state, "back") is { } back ? Clip(back) : null,
        SpeedParameter = Text(state, "speed") is { } speed ? Parameter(speed) : null,
    };

    private SpeedVariant ReadSpeedVariant(JsonElement variant, bool slower) =>
        new(Clip(variant[0].GetString()!), variant[1].GetSingle(), slower);

    private StateRule ReadRule(JsonElement rule) =>
        new(Text(rule, "on"), StatesFrom(rule), ReadConditions(rule), Text(rule, "to"), Number(rule, "at"));

    private Overlay ReadOverlay(JsonElement play)
    {
        var clip = play.GetProperty("clip").GetString()!;
        return new(new MachineState(clip) { Clip = Clip(clip) }, Text(play, "on"), StatesFrom(play), ReadConditions(play), ReadAim(play));
    }

    private static Aim? ReadAim(JsonElement play)
    {
        if (!play.TryGetProperty("aim", out var aim)) return null;
        var limits = aim.GetProperty("limits");
        var bones = aim.EnumerateObject().Where(entry => entry.Name != "limits").Select(entry => (entry.Name, entry.Value.GetSingle()));
        return new Aim([.. bones], limits[0].GetSingle(), limits[1].GetSingle());
    }

    private Condition[] ReadConditions(JsonElement owner) => owner.TryGetProperty("if", out var conditions)
        ? [.. conditions.EnumerateObject().Select(condition => new Condition(Parameter(condition.Name), ReadNumber(condition.Value)))]
        : [];

    private AnimationClip Clip(string name) =>
        ownClips.GetValueOrDefault(name) ?? AnimationClips.Find(name) ?? throw new JsonException($"There is no clip '{name}'.");

    private int Parameter(string name) =>
        parameters.IndexOf(name) is >= 0 and var place ? place : throw new JsonException($"There is no parameter '{name}'.");

    private static float ReadNumber(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.True => 1,
        JsonValueKind.False => 0,
        _ => value.GetSingle(),
    };

    private static float Number(JsonElement owner, string name) => owner.TryGetProperty(name, out var value) ? value.GetSingle() : 0;
    private static string? Text(JsonElement owner, string name) => owner.TryGetProperty(name, out var value) ? value.GetString() : null;
    private static string[]? StatesFrom(JsonElement owner) =>
        owner.TryGetProperty("from", out var value) ? [.. value.EnumerateArray().Select(entry => entry.GetString()!)] : null;
}
