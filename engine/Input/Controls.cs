using System.Text.Json;

namespace Engine;

/// <summary>The key bindings of both players, from a file that users can edit.</summary>
/// <param name="Maps">
/// Sets of bindings that are active together, such as one for playing alone and one for two players at one keyboard.
/// </param>
/// <param name="DoublePressSeconds">A second press within this time makes a double press.</param>
public sealed record Controls(IReadOnlyList<ControlMap> Maps, float DoublePressSeconds = Controls.DefaultDoublePressSeconds)
{
    public const float DefaultDoublePressSeconds = 0.3f;

    /// <summary>Reads content/settings/controls.json.</summary>
    public static Controls Read() => Parse(Resources.Text("settings/controls")!);

    /// <summary>Reads the text of a controls file. An unknown key throws a <see cref="FormatException"/> that names it.</summary>
    public static Controls Parse(string json)
    {
        using var file = JsonDocument.Parse(json);
        var root = file.RootElement;
        var maps = root.GetProperty("maps").EnumerateArray().Select(ReadMap).ToList();
        return new Controls(maps, root.GetProperty("doublePressSeconds").GetSingle());
    }

    private static ControlMap ReadMap(JsonElement map)
    {
        int? pad = map.TryGetProperty("pad", out var number) ? number.GetInt32() : null;
        var bindings =
            from action in map.GetProperty("actions").EnumerateObject()
            from key in action.Value.EnumerateArray()
            select ReadBinding(action.Name, key.GetString()!, pad);
        return new ControlMap(
            map.GetProperty("name").GetString()!,
            map.GetProperty("player").GetInt32(),
            map.TryGetProperty("on", out var on) && on.GetBoolean(),
            bindings.ToList());
    }

    private static ControlBinding ReadBinding(string action, string text, int? pad)
    {
        var reversed = text.Length > 1 && text[0] == '-';
        return Keys.TryParse(reversed ? text.AsSpan(1) : text, out var key)
            ? new ControlBinding(action, key, reversed, pad)
            : throw new FormatException($"The action \"{action}\" is bound to the key \"{text}\", which does not exist.");
    }
}

/// <param name="Player">Number of the player to whom the bindings belong, from 0.</param>
/// <param name="On">True if the map is active from the start.</param>
public sealed record ControlMap(string Name, int Player, bool On, IReadOnlyList<ControlBinding> Bindings);

/// <param name="Reversed">True if the key moves an axis in the negative direction, left or down.</param>
/// <param name="Pad">Number of the only controller whose buttons and sticks trigger the action; null for all controllers.</param>
public sealed record ControlBinding(string Action, Key Key, bool Reversed, int? Pad)
{
    internal bool Matches(in InputEvent what) =>
        what.Key == Key && (Pad is null || Pad == what.Pad || !Keys.IsControllerKey(Key));
}
