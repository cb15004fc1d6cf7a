using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pipeline;

/// <summary>
/// Converts the hand-written text tables to the JSON tables that the game reads. A record has a field for every filled cell of its row.
/// Further fields are calculated from other rows or from the drawings.
/// </summary>
public sealed class Catalogue
{
    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly Dictionary<string, TextTable> written;
    private readonly Dictionary<string, List<JsonObject>> tables;

    public Catalogue(IEnumerable<TextTable> texts, PlayerFaces faces, EmblemColors emblems)
    {
        written = texts.ToDictionary(table => table.Name);
        tables = written.Values.ToDictionary(table => table.Name, table => table.Rows.Select(row => RecordOf(table, row)).ToList());
        foreach (var player in tables["Player"]) faces.Complete(player);
        foreach (var team in tables["Team"]) Rate(team);
        foreach (var emblem in tables["Emblem"])
        {
            var own = emblems.ColorsOf((string)emblem["ShortCode"]!);
            (emblem["Color"], emblem["Color2"]) = (CellParser.Color(own.Main), CellParser.Color(own.Deep));
        }
        tables["EmblemVariant"] = [.. VariantsOf(tables["Emblem"], emblems)];
    }

    public void Write(string folder)
    {
        foreach (var (name, records) in tables) File.WriteAllText(Path.Combine(folder, $"{name}.json"), Envelope(name, records));
    }

    /// <summary>
    /// Returns a table as JSON. Each record is a string that contains JSON itself, with grave accents in place of quotes, which would need
    /// escapes.
    /// </summary>
    private static string Envelope(string name, List<JsonObject> records)
    {
        var items = records.Select(record => record.ToJsonString(Plain).Replace("`", @"\u0060").Replace('"', '`'));
        return JsonSerializer.Serialize(new { TableName = name, Items = items }, Plain);
    }

    private JsonObject RecordOf(TextTable table, TextRow row)
    {
        try
        {
            if (row.Cells.TryGetValue("Id", out var id) && !(int.TryParse(id, CultureInfo.InvariantCulture, out var number) && number > 0))
                throw new InvalidDataException($"the Id must be a whole number above 0, not {id}.");
            return new JsonObject(row.Cells.Select(cell => KeyValuePair.Create(cell.Key, (JsonNode?)ValueOf(table, cell.Key, cell.Value))));
        }
        catch (InvalidDataException fault)
        {
            throw new InvalidDataException($"{row.Place}: {fault.Message}");
        }
    }

    private JsonNode ValueOf(TextTable table, string column, string cell)
    {
        if (!table.Links.TryGetValue(column, out var other)) return CellParser.Parse(cell);
        var named = written[other].Row("ShortCode", cell)
            ?? throw new InvalidDataException($"{column} refers to '{cell}', which is missing in {other}.txt.");
        return CellParser.Parse(named.Cells.GetValueOrDefault("Id") ?? throw new InvalidDataException($"{named.Place} has no Id."));
    }

    /// <summary>Calculates a team's stats and rating as the means of its players' stats.</summary>
    private void Rate(JsonObject team)
    {
        string[] slots = ["Player1", "Player2", "Player3"];
        var players = slots.Select(slot => tables["Player"].Find(player => Whole(player, "Id") == Whole(team, slot))!).ToList();
        string[] stats = ["Speed", "Strength", "Agility", "BallControl", "Stamina"];
        foreach (var stat in stats) team[stat] = (int)Math.Round(players.Average(player => Whole(player, stat)));
        team["Rating"] = (int)Math.Round(stats.Average(stat => players.Average(player => Whole(player, stat))));
    }

    private static long Whole(JsonObject record, string column)
    {
        if (record[column] is JsonValue value && value.TryGetValue(out long number)) return number;
        var found = record[column]?.ToJsonString() ?? "empty";
        throw new InvalidDataException($"{record["ShortCode"]}: {column} must be a whole number, not {found}.");
    }

    private static IEnumerable<JsonObject> VariantsOf(List<JsonObject> emblems, EmblemColors colors) =>
        from emblem in emblems
        let id = (long)emblem["Id"]!
        from variant in colors.Variants.Select(variant => (variant.Number, variant.Name)).Prepend((Number: EmblemColors.Own, Name: "Own"))
        select new JsonObject
        {
            ["Id"] = id * 10 + variant.Number, ["EmblemId"] = id, ["Variant"] = variant.Number, ["Name"] = variant.Name,
        };
}
