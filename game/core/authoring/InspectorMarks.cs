namespace FumbleStar;

// Attributes for tools that edit the fields of scene objects. They have no effect in the game.

/// <summary>This field and the one named <see cref="minName"/> are edited as the two ends of one range slider.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RangeSliderAttribute : Attribute
{
    public readonly string minName = "$Min";
    public readonly float? max;
    public readonly float min;

    public RangeSliderAttribute(string? minName = null) => this.minName = minName ?? this.minName;

    public RangeSliderAttribute(float max, string? minName = null) : this(0, max, minName) { }

    public RangeSliderAttribute(float min, float max, string? minName = null) : this(minName)
    {
        this.min = min;
        this.max = max;
    }
}

/// <summary>Starts a group of fields that can be collapsed.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FoldoutAttribute(string name, bool foldEverything = false) : Attribute
{
    public readonly string name = name;
    public readonly bool foldEverything = foldEverything;
}

/// <summary>Adds a search box for the members of this field's value.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class PropertyFilterEditorAttribute : Attribute;

/// <summary>Base of dictionaries that tools for scene objects can edit.</summary>
public abstract class DrawableDictionary;
