using System.Globalization;
using System.Text.Json.Nodes;

namespace Pipeline;

/// <summary>Converts the cells of text tables to the values that the game reads.</summary>
public static class CellParser
{
    public static JsonNode Parse(string cell)
    {
        if (cell is ['"', .. var text, '"']) return text;
        if (cell.Split(" | ") is { Length: > 1 } several) return new JsonArray([.. several.Select(Parse)]);
        if (cell.StartsWith('#')) return Color(cell);
        if (cell is "yes" or "no") return cell == "yes" ? 1 : 0;
        if (long.TryParse(cell, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var whole))
            return whole == (int)whole ? whole : throw new InvalidDataException($"{cell} is too large for the game.");
        const NumberStyles decimalNumber = NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint;
        if (decimal.TryParse(cell, decimalNumber, CultureInfo.InvariantCulture, out var number)) return number;
        if (DateTimeOffset.TryParseExact(cell, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var day))
            return day.ToUnixTimeSeconds();
        return cell;
    }

    /// <summary>
    /// Converts "#rrggbb" or "#rrggbbaa" to a number. The game reads this number's hexadecimal digits without leading zeros. So red values
    /// below 16 are raised to 16, which looks the same. Only "#000000" becomes 0.
    /// </summary>
    public static int Color(string html)
    {
        if (html.Length is not (7 or 9)
            || !uint.TryParse(html.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
        {
            throw new InvalidDataException($"'{html}' is not a colour. Write #rrggbb.");
        }
        if (html is "#000000") return 0;
        var least = html.Length == 7 ? 0x100000u : 0x10000000u;
        return (int)(value < least ? value % (least / 16) + least : value);
    }
}
