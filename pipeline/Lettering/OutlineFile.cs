using System.Text.Json;

namespace Pipeline;

/// <summary>
/// Writes the outlines of all letters to a file that content/art/lettering/lettering.py reads. Lengths are thousandths of a capital's
/// height.
/// </summary>
public static class OutlineFile
{
    private static readonly JsonSerializerOptions Json = new() { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };

    private sealed record Style(Dictionary<char, Letter> Letters, Dictionary<string, int> Kerning);

    /// <param name="Path">SVG path data, with the baseline at 0 and y down.</param>
    /// <param name="Plain">The letter without accents, which is used to look up its kerning.</param>
    private sealed record Letter(string Path, int Advance, char Plain);

    public static void Write(Lettering lettering, IEnumerable<Typeface> typefaces, string file)
    {
        var styles = typefaces.Where(typeface => typeface.Style != FontStyle.Rim)
            .ToDictionary(typeface => typeface.Style, typeface => Convert(lettering, typeface));
        File.WriteAllText(file, JsonSerializer.Serialize(styles, Json));
    }

    private static Style Convert(Lettering lettering, Typeface typeface)
    {
        var letters = new Dictionary<char, Letter> { [' '] = new("", Round(typeface.Space), ' ') };
        foreach (var (character, form) in typeface.Letters)
        {
            var outline = lettering.Write(character, PenStyle.All[typeface.Style]);
            letters.Add(character, new Letter(PathOf(outline), Round(form.Advance), form.PlainLetter));
        }
        return new Style(letters, typeface.Kerning.ToDictionary(pair => $"{pair.Key.Item1}{pair.Key.Item2}", pair => Round(pair.Value)));
    }

    private static string PathOf(Outline outline) => string.Concat(
        outline.Rings.Select(ring => $"M{string.Join(' ', ring.Select(point => $"{Round(point.X)} {Round(point.Y)}"))}Z"));

    private static int Round(double length) => (int)Math.Round(length * 1000);
}
