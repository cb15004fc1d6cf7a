namespace FumbleStar;

/// <summary>One of the five things at which players are good, and to which kit adds.</summary>
/// <param name="Icon">A sprite of the interface.</param>
public readonly record struct Stat(string Name, string Icon, int Value)
{
    /// <summary>All five, in the order in which they are always told.</summary>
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
