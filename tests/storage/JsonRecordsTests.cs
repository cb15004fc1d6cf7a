using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Engine;

namespace Tests;

public sealed class JsonRecordsTests
{
    public enum Rarity { Common = 1, Rare = 2 }

    public class Item
    {
        public int Id = 7;
        public string ShortCode = "seven";
    }

    public sealed class Part
    {
        public int Id = 1;
        public float Weight = 0.5f;
    }

    public sealed class Helmet : Item
    {
        public bool Hidden;
        public long Timestamp;
        public decimal Share;
        public float Size = 1;
        public Rarity Rarity;
        public Color Color = Color.White;
        public Vector2 Zone;
        public Vector3 Force = new(1, 2, 3);
        public Rect Box = new(1, 2, 3, 4);
        public Part Visor = new();
        public Part? Guard;
        public Part[] Parts = [];
        public List<int> Marks = [5];
        public string[] Names = [];
        public Dictionary<int, int> Tiers = [];
        public Dictionary<string, Part> ByName = [];
        public int id = 70; // Differs from Id by its case alone.
        public string Title { get; set; } = "";
        [JsonIgnore] public Helmet? Resolved;
        public bool IsNew => Id == 0;
    }

    /// <summary>Servers may send fields that the game doesn't know. In a file edited by hand, an unknown field is a typing error.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void An_unknown_key_is_reported_only_in_files_written_by_hand(bool byHand, int said)
    {
        using var log = new LogListener();
        Assert.Equal(3, JsonRecords.Read<Helmet>("""{ "Idd": 2, "Id": 3, "Box": { "Y": 5 } }""", handWritten: byHand).Id);
        Assert.Equal(said, log.Lines.Count(static line => line.Contains("has no setting")));
    }

    [Theory]
    [InlineData("Hidden", "1", "true")]
    [InlineData("Hidden", "true", "true")]
    [InlineData("Timestamp", "9223372036854775807", "9223372036854775807")]
    [InlineData("Share", "0.1234567890123456789012345678", "0.1234567890123456789012345678")]
    [InlineData("Size", "0.1", "0.1")]
    [InlineData("Rarity", "2", "2")]
    [InlineData("Rarity", "\"Rare\"", "2")]
    [InlineData("Rarity", "null", "0")]
    [InlineData("Box", """{"Y":5}""", """{"X":1,"Y":5,"Width":3,"Height":4}""")]
    [InlineData("Id", "12.0", "12")]
    [InlineData("Id", "null", "7")]
    [InlineData("ShortCode", "null", "\"seven\"")]
    [InlineData("Parts", "null", "[]")]
    [InlineData("Guard", "null", "null")]
    [InlineData("Title", "\"a;\\u00e9\"", "\"a;é\"")]
    [InlineData("Color", "\"#FF000000\"", """{"r":1,"g":0,"b":0,"a":0}""")]
    [InlineData("Color", "16711680", """{"r":1,"g":0,"b":0,"a":1}""")]
    [InlineData("Color", """{"a":0.5,"r":1,"g":0,"b":1}""", """{"r":1,"g":0,"b":1,"a":0.5}""")]
    [InlineData("Zone", "[-14, 12.5]", """{"x":-14,"y":12.5}""")]
    [InlineData("Force", """{"x":1,"y":9,"z":3}""", """{"x":1,"y":9,"z":3}""")]
    [InlineData("Visor", """{"Weight":2}""", """{"Id":1,"Weight":2}""")]
    [InlineData("Guard", """{"Weight":2}""", """{"Id":1,"Weight":2}""")]
    [InlineData("Parts", """[{"Id":3},null]""", """[{"Id":3,"Weight":0.5},null]""")]
    [InlineData("Marks", "[1,2]", "[1,2]")]
    [InlineData("Names", """["a",""]""", """["a",""]""")]
    [InlineData("Tiers", """{"3":-1}""", """{"3":-1}""")]
    [InlineData("ByName", """{"a":{}}""", """{"a":{"Id":1,"Weight":0.5}}""")]
    public void Fields_of_all_types_are_read_and_written_back(string field, string given, string expected)
    {
        var helmet = new Helmet();
        JsonRecords.Read($$"""{"Unknown":[{"Id":1}],"{{field}}":{{given}}}""", helmet);
        using var written = JsonDocument.Parse(JsonRecords.Write(helmet));
        Assert.Equal(expected, written.RootElement.GetProperty(field).GetRawText());
        Assert.Equal(70, helmet.id);
    }

    [Fact]
    public void Fields_are_written_in_the_order_of_their_declaration()
    {
        var team = new Helmet { Resolved = new Helmet() };
        using var written = JsonDocument.Parse(JsonRecords.Write(team));
        Assert.Equal(
            "Id ShortCode Hidden Timestamp Share Size Rarity Color Zone Force Box Visor Guard Parts Marks Names Tiers ByName id Title",
            string.Join(' ', written.RootElement.EnumerateObject().Select(entry => entry.Name)));
    }

    [Theory]
    [InlineData("""{"Id":"12"}""", "$.Id")]
    [InlineData("""{"Id":99999999999}""", "$.Id")]
    [InlineData("""{"Id":1.5}""", "$.Id")]
    [InlineData("""{"Size":1e99}""", "$.Size")] // infinity couldn't be written back
    [InlineData("""{"Force":[1e99,0,0]}""", "$.Force")]
    [InlineData("""{"Force":{"x":1,"z":1}}""", "$.Force")]
    [InlineData("""{"Force":[1,2]}""", "$.Force")]
    [InlineData("""{"Force":7}""", "$.Force")]
    [InlineData("""{"Hidden":2}""", "$.Hidden")]
    [InlineData("""{"ShortCode":"\ud800"}""", "$.ShortCode")]
    [InlineData("""{"Color":"red"}""", "$.Color")]
    [InlineData("""{"Visor":[]}""", "$.Visor")]
    [InlineData("""{"Parts":[{},{"Weight":[]}]}""", "$.Parts[1].Weight")]
    [InlineData("""{"ByName":{"a":{"Id":{}}}}""", "$.ByName.a.Id")]
    [InlineData("""{"Tiers":{"x":1}}""", "$.Tiers.x")]
    [InlineData("""{"Visor":{"Id":1""", "$.Visor.Id")]
    [InlineData("""{"Id":1} {}""", "$")]
    [InlineData("[]", "$")]
    [InlineData("", "$")]
    public void Unreadable_json_is_reported_with_the_path_of_the_field(string json, string path)
    {
        var fault = Assert.Throws<JsonException>(() => JsonRecords.Read(json, new Helmet()));
        Assert.Equal(path, fault.Path);
        Assert.Contains(path, fault.Message);
    }

    /// <summary>A typed name can end in half an emoji.</summary>
    [Fact]
    public void A_broken_surrogate_pair_is_read_as_a_replacement_character() =>
        Assert.Equal("a\ufffd", JsonRecords.Read<Item>("{\"ShortCode\":\"a\ud83d\"}").ShortCode);

    public sealed class Nest { public Nest? In; }

    [Fact]
    public void Json_that_is_nested_too_deeply_is_refused()
    {
        Assert.Throws<JsonException>(() => JsonRecords.Read<Nest>(string.Concat(Enumerable.Repeat("{\"In\":", 1_000_000))));
        Assert.Throws<JsonException>(() => JsonRecords.Read("{\"Unknown\":" + new string('[', 1_000_000), new Nest()));
    }
}
