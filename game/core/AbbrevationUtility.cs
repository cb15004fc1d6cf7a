using System.Globalization;

namespace FumbleStar;

/// <summary>Shortens large numbers for buttons: 12,345 becomes "12 K".</summary>
public static class AbbrevationUtility
{
    private static readonly (double Threshold, string Suffix)[] Suffixes = [(1e9, " B"), (1e6, " M"), (1e3, " K")];

    public static string AbbreviateNumber(float number) => Shorten(number) ?? number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Like the other overload, but exact: a float would round 19,999,999 up to "20 M".</summary>
    public static string AbbreviateNumber(int number) => Shorten(number) ?? number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Returns null for numbers below 1,000.</summary>
    private static string? Shorten(double number)
    {
        foreach (var (threshold, suffix) in Suffixes)
            if (Math.Abs(number) >= threshold) return $"{Math.Floor(number / threshold).ToString(CultureInfo.InvariantCulture)}{suffix}";
        return null;
    }
}
