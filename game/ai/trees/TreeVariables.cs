using System.Globalization;

namespace FumbleStar;

/// <summary>The variables of one character's tree, by name.</summary>
public sealed class TreeVariables
{
    private static readonly Dictionary<string, Type> Types = new()
    {
        ["bool"] = typeof(bool), ["int"] = typeof(int), ["float"] = typeof(float),
        ["string"] = typeof(string), ["object"] = typeof(SceneObject),
    };

    private readonly Dictionary<string, SharedVariable> byName = [];

    /// <summary>Returns the variable, or null if there is none of that name and type.</summary>
    public Shared<T>? Find<T>(string name) => byName.GetValueOrDefault(name) as Shared<T>;

    /// <summary>Sets the variable of that name. Returns false if there is none, or if it has another type.</summary>
    public bool Set(string name, object value) => byName.TryGetValue(name, out var variable) && variable.Set(value);

    internal SharedVariable? Find(string name) => byName.GetValueOrDefault(name);

    internal void Reset()
    {
        foreach (var variable in byName.Values) variable.Reset();
    }

    /// <summary>Copies the values of another tree's variables that have the same name and type.</summary>
    internal void CopyFrom(TreeVariables others)
    {
        foreach (var (name, variable) in byName)
            if (others.byName.TryGetValue(name, out var other) && other.GetType() == variable.GetType()) variable.CopyFrom(other);
    }

    internal static bool Declares(TreeLine line) => Types.ContainsKey(line.FirstWord);

    /// <summary>
    /// Declares the variables of a line such as "float EvadeDistance, EvadeChance = 0.5". Variables that exist already are kept.
    /// </summary>
    internal void Declare(TreeLine line)
    {
        var type = Types[line.FirstWord];
        foreach (var declaration in line.Text[line.FirstWord.Length..].Split(','))
        {
            var parts = declaration.Split('=', 2, StringSplitOptions.TrimEntries);
            var (name, value) = (parts[0], parts.ElementAtOrDefault(1));
            if (name == "" || !name.All(char.IsLetterOrDigit)) throw line.Error($"\"{name}\" is not a valid name for a variable.");
            var first = value is null
                ? null
                : ReadValue(value, type) ?? throw line.Error($"{name} can't be {value}: its type is {line.FirstWord}.");
            var variable = NewShared(type, first);
            if (byName.TryGetValue(name, out var present) && present.GetType() != variable.GetType())
                throw line.Error($"{name} has another type elsewhere in the tree.");
            byName.TryAdd(name, variable);
        }
    }

    internal static SharedVariable NewShared(Type type, object? value)
    {
        value ??= type == typeof(string) ? "" : type.IsValueType ? Activator.CreateInstance(type) : null;
        return (SharedVariable)Activator.CreateInstance(typeof(Shared<>).MakeGenericType(type), value)!;
    }

    /// <summary>Parses a constant. Returns null if the text doesn't fit the type.</summary>
    internal static object? ReadValue(string text, Type type)
    {
        if (type == typeof(string)) return text is ['"', .. var inner, '"'] ? inner : null;
        if (type == typeof(bool)) return bool.TryParse(text, out var truth) ? truth : null;
        if (type == typeof(int)) return int.TryParse(text, CultureInfo.InvariantCulture, out var whole) ? whole : null;
        if (type == typeof(float)) return float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
        return type.IsEnum && char.IsLetter(text[0]) && Enum.TryParse(type, text, out var named) ? named : null;
    }
}
