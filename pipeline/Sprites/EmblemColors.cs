using System.Text.Json;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Pipeline;

/// <summary>
/// Colours of the teams' emblems: their own, and six variants of them. Each emblem has three colours, called main, deep and accent, and a
/// darker and a lighter tone of each. A variant replaces these nine colours and keeps all others.
/// </summary>
public sealed partial record EmblemColors(EmblemColors.Variant[] Variants, EmblemColors.Team[] Teams)
{
    /// <summary>Number of the variant that has the emblem's own colours.</summary>
    public const int Own = 1;

    public record ColorSet(string Main, string Deep, string Accent);
    public sealed record Variant(int Number, string Name, string Main, string Deep, string Accent) : ColorSet(Main, Deep, Accent);
    public sealed record Team(string Code, ColorSet Emblem);

    public static EmblemColors Read(string file) => JsonSerializer.Deserialize<EmblemColors>(File.ReadAllText(file), Json)!;

    private static readonly JsonSerializerOptions Json = new() { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };

    public ColorSet ColorsOf(string emblem) => Array.Find(Teams, team => team.Code == emblem)?.Emblem
        ?? throw new InvalidDataException($"The emblem '{emblem}' has no colours in content/art/emblems/teams.json.");

    /// <summary>
    /// Returns a team's emblem in each colour variant. Names have the team's code and the variant's number: "copper-foxes2".
    /// </summary>
    public IEnumerable<Picture> Recolor(Picture emblem)
    {
        var own = ColorsOf(emblem.Name);
        var drawing = emblem.Svg.ToString(SaveOptions.DisableFormatting);
        foreach (var variant in Variants)
        {
            var replacements = new Dictionary<string, string>();
            foreach (var (from, to) in new[] { (own.Accent, variant.Accent), (own.Deep, variant.Deep), (own.Main, variant.Main) })
            {
                replacements[Light(from)] = Light(to);
                replacements[Shade(from)] = Shade(to);
                replacements[from] = to;
            }
            var recolored = Color().Replace(drawing, match => replacements.GetValueOrDefault(match.Value, match.Value));
            yield return emblem with { Name = emblem.Name + variant.Number, Svg = XElement.Parse(recolored) };
        }
    }

    /// <summary>Returns the darker tone for the lower left of an emblem: more violet for greys, warmer for strong colours.</summary>
    private static string Shade(string color)
    {
        var channels = Channels(color);
        var strength = Math.Min(1, 2.0 * (channels.Max() - channels.Min()) / Math.Max(1, channels.Max()));
        double[] grey = [.77, .78, .87], strong = [.86, .69, .78];
        return Html(channels.Select((value, i) => value * (grey[i] + (strong[i] - grey[i]) * strength)));
    }

    private static string Light(string color) => Html(Channels(color).Select(value => value + (255 - value) * .5));

    private static int[] Channels(string color) => [.. new[] { 1, 3, 5 }.Select(start => Convert.ToInt32(color.Substring(start, 2), 16))];

    private static string Html(IEnumerable<double> channels) =>
        "#" + string.Concat(channels.Select(value => Math.Clamp((int)(value + .5), 0, 255).ToString("x2")));

    [GeneratedRegex("#[0-9a-f]{6}")]
    private static partial Regex Color();
}
