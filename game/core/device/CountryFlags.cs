using System.Text.Json;

namespace FumbleStar;

/// <summary>Finds the flags and English names of countries.</summary>
public static class CountryFlags
{
    private static readonly Lazy<(Dictionary<string, string> PictureOf, Dictionary<string, string> NameOf)> Table = new(Read);

    /// <summary>
    /// Returns the sprite name of a country's flag, such as "united-states-of-america" for "United States" or "usa". Null if there is none.
    /// </summary>
    public static string? PictureOf(string country) => Table.Value.PictureOf.GetValueOrDefault(Normalize(country));

    /// <summary>Returns the English name of the country with a two-letter code; null if the code is unknown.</summary>
    public static string? NameOf(string region) => Table.Value.NameOf.GetValueOrDefault(region);

    private static string Normalize(string name) => name.ToLowerInvariant().Replace(' ', '-');

    private static (Dictionary<string, string>, Dictionary<string, string>) Read()
    {
        var (pictures, names) = (new Dictionary<string, string>(), new Dictionary<string, string>());
        using var flags = JsonDocument.Parse(Resources.Text("art/flags/flags")!);
        foreach (var flag in flags.RootElement.GetProperty("flags").EnumerateArray())
        {
            var (picture, name) = (flag.GetProperty("id").GetString()!, flag.GetProperty("name").GetString()!);
            pictures[picture] = pictures[Normalize(name)] = picture;
            if (flag.TryGetProperty("also", out var others))
                foreach (var other in others.EnumerateArray()) pictures[other.GetString()!] = picture;
            if (flag.TryGetProperty("codes", out var codes)) names[codes[0].GetString()!] = name;
        }
        return (pictures, names);
    }
}
