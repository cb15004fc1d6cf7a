/*
 * Reads a JSON file of names and flattens it into one list, in which each entry links a sheet and
 * a name to the picture it stands for.
 */
using System.Text.Json;

namespace Pipeline;

/// <summary>Additional names by which the game can load pictures.</summary>
public sealed record SpriteAliases(Dictionary<string, SpriteAliases.Sheet> Sheets, Dictionary<string, string> Files)
{
    public sealed record Sheet(string[] Pictures, Dictionary<string, string> Aliases);

    public static List<(string Sheet, string Name, string Picture)> Read(string file)
    {
        var options = new JsonSerializerOptions { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };
        var names = JsonSerializer.Deserialize<SpriteAliases>(File.ReadAllText(file), options)!;
        // Pictures come first, under their own names; an alias with the same name as a picture of
        // its sheet is skipped. Paths in Files are split at the last slash: "a/b/c" gives sheet
        // "a/b" and name "c", with forward slashes on Windows too.
        return [
            .. names.Sheets.SelectMany(sheet => sheet.Value.Pictures.Select(picture => (sheet.Key, picture, picture))),
            .. names.Sheets.SelectMany(sheet => sheet.Value.Aliases
                .Where(alias => !sheet.Value.Pictures.Contains(alias.Key))
                .Select(alias => (sheet.Key, alias.Key, alias.Value))),
            .. names.Files.Select(path => (Path.GetDirectoryName(path.Key)!.Replace('\\', '/'), Path.GetFileName(path.Key), path.Value)),
        ];
    }
}
