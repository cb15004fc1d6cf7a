using System.Globalization;

namespace FumbleStar;

/// <summary>Shortens large numbers for buttons: 12,345 becomes "12 K".</summary>
public static class AbbrevationUtility
{
    private static readonly (float Threshold, string Suffix)[] Suffixes = [(1e9f, " B"), (1e6f, " M"), (1e3f, " K")];

    public static string AbbreviateNumber(float number)
    {
        foreach (var (threshold, suffix) in Suffixes)
            if (MathF.Abs(number) >= threshold) return $"{MathF.Floor(number / threshold).ToString(CultureInfo.InvariantCulture)}{suffix}";
        return number.ToString(CultureInfo.InvariantCulture);
    }
}
