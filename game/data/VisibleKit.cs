namespace FumbleStar;

/// <summary>The parts of a team's kit that can be seen from afar: all but the boots.</summary>
public readonly record struct VisibleKit(Helmet? Helmet, Jersey? Jersey, Pants? Pants)
{
    /// <summary>The kit that the team wears now.</summary>
    public static VisibleKit Of(Team team) => new(team.wornHelmet, team.wornJersey, team.wornPants);

    public static VisibleKit Of(Kit kit) => new(kit.helmet, kit.jersey, kit.pants);
}
