using System.Text.Json;
using System.Text.Json.Serialization;

namespace Pipeline;

/// <summary>Settings of an atlas from sheets.json, which explains each value.</summary>
public sealed record AtlasSettings(
    Dictionary<string, SheetSettings> Sheets,
    int Page = 2048,
    string[][]? Together = null,
    Dictionary<string, Dictionary<string, string>>? Also = null)
{
    public static Dictionary<string, AtlasSettings> Read(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, AtlasSettings>>(File.ReadAllText(file), Json)
                ?? throw new InvalidDataException($"{Path.GetFileName(file)} is empty.");
        }
        catch (JsonException fault)
        {
            throw new InvalidDataException($"{Path.GetFileName(file)}: {fault.Message}", fault);
        }
    }

    /// <summary>
    /// Settings for an atlas with the shapes that only one screen uses. Shapes named "wide-…" are large and smooth, so they are stored at
    /// half the size.
    /// </summary>
    public static AtlasSettings OfScreen(string drawing) => new(new Dictionary<string, SheetSettings>
    {
        [$"Shapes/{Path.GetFileNameWithoutExtension(drawing)}"] = new([Path.Combine("shapes", Path.GetFileName(drawing))],
            Pixels: 1, Larger: new() { ["wide-*"] = 0.5f }),
    });

    /// <summary>All files that this atlas is made from.</summary>
    [JsonIgnore]
    public IEnumerable<string> Files =>
        Sheets.Values.SelectMany(sheet => sheet.Drawings.Append(sheet.Variants)).OfType<string>().Distinct();

    private static readonly JsonSerializerOptions Json = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        RespectRequiredConstructorParameters = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };
}

public sealed record SheetSettings(
    string[] Drawings,
    float Pixels,
    float WorldUnit = 100,
    Dictionary<string, float>? Larger = null,
    string Pictures = "*",
    float[]? Box = null,
    string? Variants = null);
