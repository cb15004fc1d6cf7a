namespace FumbleStar;

/// <summary>One of the five stats of a player or team.</summary>
/// <param name="Icon">Name of an interface sprite.</param>
public readonly record struct Stat(string Name, string Icon, int Value)
{
    /// <summary>Returns all five stats, in the order in which they are always shown.</summary>
    public static Stat[] Of(SkillStats all) =>
    [
        new("SPEED", "icon-bolt", all.Speed),
        new("STRENGTH", "icon-strength", all.Strength),
        new("AGILITY", "Team/icon-agility", all.Agility),
        new("BALL CONTROL", "Team/icon-control", all.Control),
        new("STAMINA", "Team/icon-stamina", all.Stamina),
    ];

    public static Stat[] Of(Item item) => Of(SkillStats.Of(item));
}
