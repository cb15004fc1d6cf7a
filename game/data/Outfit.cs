namespace FumbleStar;

/// <summary>The parts of a team's kit that can be seen from afar, which excludes boots.</summary>
public readonly record struct Outfit(Helmet? Helmet, Jersey? Jersey, Pants? Pants)
{
    /// <summary>Outfit that the team wears now.</summary>
    public static Outfit Of(Team team) => new(team.wornHelmet, team.wornJersey, team.wornPants);

    public static Outfit Of(Kit kit) => new(kit.helmet, kit.jersey, kit.pants);
}
