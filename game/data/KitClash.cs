namespace FumbleStar;

/// <summary>When two teams look too much alike to meet.</summary>
public static class KitClash
{
    /// <summary>Colours no farther apart than this clash. Black and white are 1.7 apart.</summary>
    public const float HueThreshold = 0.3f;

    public static bool Between(Jersey one, Jersey other) =>
        ColorUtils.ColorFromInt(one.ColorBase).ColorComparison(ColorUtils.ColorFromInt(other.ColorBase), HueThreshold);
}
