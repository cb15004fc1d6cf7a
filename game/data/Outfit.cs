namespace FumbleStar;

/// <summary>What is seen of a team's kit from afar: boots are small.</summary>
public readonly record struct Outfit(Helmet? Helmet, Jersey? Jersey, Pants? Pants)
{
    /// <summary>In which the team plays.</summary>
    public static Outfit Of(Team team) => new(team.wornHelmet, team.wornJersey, team.wornPants);

    public static Outfit Of(Kit kit) => new(kit.helmet, kit.jersey, kit.pants);
}
