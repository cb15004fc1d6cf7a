namespace FumbleStar;

/// <summary>Colours of the league tiers, lowest first.</summary>
public static class LeagueColors
{
    private static readonly Color[] tiers =
        [.. new[] { "#3cb85a", "#cf7f42", "#c3cfe2", "#ffc531", "#a9ead8", "#6cc9ff", "#a560f2" }.Select(Color.Html)];

    public static Color Of(int tier) => tiers[Math.Clamp(tier, 0, tiers.Length - 1)];
}
