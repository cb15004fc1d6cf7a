using System.Globalization;

namespace Orvane.Extensions;

/// <summary>Formats texts and numbers for labels.</summary>
public static class StringExtensions
{
    /// <summary>Removes all characters except ASCII letters, digits, hyphens and, unless StripWhiteSpace is set, spaces.</summary>
    public static string ToAlphaNumeric(this string? str, bool StripWhiteSpace) =>
        string.Concat((str ?? "").Where(c => char.IsAsciiLetterOrDigit(c) || c == '-' || c == ' ' && !StripWhiteSpace));

    /// <summary>Returns a text such as "12.3 K" or "1.5 M". Numbers below 10,000, and those up to minValue, are written in full.</summary>
    public static string ToAbbreviatedString(this int value, int minValue)
    {
        if (value <= minValue || value < 10_000) return Whole(value);
        return value >= 1_000_000 ? Format(value / 1e6, "0.## M") : Format(value / 1e3, "0.## K");
    }

    /// <summary>
    /// Returns a text such as "12.3 K", "15 M" or "20 B". Numbers below 10,000, and those up to minValueToAbbreviate, are written in full.
    /// M begins at 10,000,000, and B at 10,000,000,000: 5,000,000 is "5,000 K".
    /// </summary>
    public static string ToAbbreviatedString(this long value, long minValueToAbbreviate)
    {
        if (value <= minValueToAbbreviate || value < 10_000) return Whole(value);
        if (value > 9_999_999_999) return Shortened(1_000_000_000, "B");
        return value > 9_999_999 ? Shortened(1_000_000, "M") : Shortened(1_000, "K");

        string Shortened(long unit, string name) =>
            $"{(value >= 100 * unit ? Whole(value / unit) : Format(value / (double)unit, "0.#"))} {name}";
    }

    /// <summary>Returns an ordinal number, such as "1st", "2nd" or "11th".</summary>
    public static string AddOrdinal(this int value)
    {
        if (value <= 0) return $"{value}";
        var ending = (value % 100) is 11 or 12 or 13 ? "th" : (value % 10) switch { 1 => "st", 2 => "nd", 3 => "rd", _ => "th" };
        return $"{value}{ending}";
    }

    /// <summary>Returns a number with its unit in singular or plural, such as "1 DAY" or "2 DAYS".</summary>
    public static string WithUnit(this int number, string unit) => $"{number} {unit}{(number == 1 ? "" : "S")}";

    /// <summary>Returns a text such as "26 HRS 5 MINS".</summary>
    public static string ToHoursAndMinutes(this TimeSpan left) =>
        $"{Math.Max(0, (int)left.TotalHours).WithUnit("HR")} {Math.Max(0, left.Minutes).WithUnit("MIN")}";

    /// <summary>Returns a text such as "1 DAY 2 HRS"; below a day, such as "5 HRS 7 MINS".</summary>
    public static string ToDaysAndHours(this TimeSpan left) =>
        left.Days > 0 ? $"{left.Days.WithUnit("DAY")} {left.Hours.WithUnit("HR")}" : left.ToHoursAndMinutes();

    /// <summary>Returns hours, minutes and seconds, such as "07 : 05 : 09".</summary>
    public static string ToClockText(this TimeSpan left) => $"{(int)left.TotalHours:00} : {left.Minutes:00} : {left.Seconds:00}";

    /// <summary>Replaces the space nearest to the middle with a line break.</summary>
    public static string InTwoLines(this string text)
    {
        var blanks = Enumerable.Range(0, text.Length).Where(place => text[place] == ' ');
        var blank = blanks.DefaultIfEmpty().MinBy(place => Math.Abs(place - text.Length / 2));
        return blank == 0 ? text : $"{text[..blank]}\n{text[(blank + 1)..]}";
    }

    private static string Whole(long value) => value.ToString("n0", CultureInfo.InvariantCulture);
    private static string Format(double value, string format) => value.ToString(format, CultureInfo.InvariantCulture);
}
