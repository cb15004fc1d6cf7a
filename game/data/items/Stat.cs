namespace FumbleStar;

/// <summary>One of the five things at which players are good, and to which kit adds.</summary>
/// <param name="Icon">A sprite of the interface.</param>
public readonly record struct Stat(string Name, string Icon, int Value)
{
    /// <summary>All five, in the order in which they are always told.</summary>
    public static Stat[] Of(Item item) =>
    [
        new("SPEED", "icon-bolt", item.Speed),
        new("STRENGTH", "icon-strength", item.Strength),
        new("AGILITY", "Team/icon-agility", item.Agility),
        new("BALL CONTROL", "Team/icon-control", item.BallControl),
        new("STAMINA", "Team/icon-stamina", item.Stamina),
    ];
}
