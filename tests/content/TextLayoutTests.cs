using System.Numerics;
using System.Text.Json;
using Engine;

namespace Tests;

public class TextLayoutTests
{
    private static TextLayout Lay(string text, float width = 0, float height = 0) =>
        new(Resources.Font) { Text = text, Size = 20, Box = new Rect(0, 0, width, height), Wraps = width > 0 };

    private static float Width(string text, bool isTable = false)
    {
        var layout = Lay(text);
        layout.HasTabularDigits = isTable;
        return layout.MeasuredSize.X;
    }

    /// <summary>Returns the number of letters in each line, from top to bottom.</summary>
    private static int[] LettersPerLine(TextLayout layout) =>
        [.. layout.Glyphs.ToArray().GroupBy(glyph => glyph.Pen.Y).OrderByDescending(line => line.Key).Select(line => line.Count())];

    [Fact]
    public void Lines_break_between_words_and_never_leave_the_box()
    {
        var layout = Lay("Catch the ball with both hands\nand run", width: 150);
        Assert.Equal([8, 8, 9, 6], LettersPerLine(layout));
        Assert.All(layout.Glyphs.ToArray(), glyph => Assert.InRange(glyph.Pen.X, 0, 150));
        Assert.Equal(4 * 20 * Resources.Font[FontStyle.Text].LineHeight, layout.MeasuredSize.Y, 3);

        // A word that is wider than the box has nowhere to break.
        Assert.Equal([1, 19, 1], LettersPerLine(Lay("a Hippopotamushelmets a", width: 60)));
    }

    /// <summary>The dotless i of Turkish names is the only small letter whose capital depends on the language.</summary>
    [Fact]
    public void The_headline_typeface_shows_all_letters_as_capitals()
    {
        Assert.Equal(Shapes("IŞIK ÇÖL"), Shapes("Işık çöl"));

        static Rect[] Shapes(string text)
        {
            var layout = Lay(text);
            layout.Style = FontStyle.Sport;
            return [.. layout.Glyphs.ToArray().Select(static glyph => glyph.Source)];
        }
    }

    [Fact]
    public void Letter_pairs_are_kerned_except_in_tables()
    {
        Assert.True(Width("AV") < Width("A") + Width("V"));
        Assert.Equal(Width("A") + Width("V"), Width("AV", isTable: true), 3);
        Assert.Equal(Width("111", isTable: true), Width("808", isTable: true), 3);
        Assert.Equal(Width("ÄV"), Width("AV"), 3);
    }

    [Theory]
    [InlineData(HorizontalAlignment.Left, VerticalAlignment.Top)]
    [InlineData(HorizontalAlignment.Center, VerticalAlignment.Middle)]
    [InlineData(HorizontalAlignment.Right, VerticalAlignment.Bottom)]
    public void A_text_is_aligned_within_its_box(HorizontalAlignment horizontal, VerticalAlignment vertical)
    {
        var layout = Lay("Go", 200, 100);
        (layout.Horizontal, layout.Vertical) = (horizontal, vertical);
        var room = new Vector2(200, 100) - layout.MeasuredSize;
        var (across, up) = ((int)horizontal / 2f, 1 - (int)vertical / 2f);
        Assert.Equal(room.X * across, layout.Glyphs[0].Pen.X, 3);
        // Capitals are centred vertically in their line.
        Assert.Equal(room.Y * up + (layout.MeasuredSize.Y - 20) / 2, layout.Glyphs[0].Pen.Y, 3);
    }

    [Fact]
    public void A_long_text_shrinks_to_fit_its_box_down_to_the_smallest_size()
    {
        var layout = Lay("Six minutes left, 17 points down, and it rains.", 200, 60);
        layout.SmallestSize = 8;
        Assert.InRange(layout.UsedSize, 8.01f, 19.99f);
        Assert.True(layout.MeasuredSize.X <= 200);
        layout.SmallestSize = 18;
        Assert.Equal(18, layout.UsedSize);
    }

    [Fact]
    public void Tags_give_colour_and_links_and_anything_else_is_text()
    {
        var layout = Lay("a<color=#FF0000>bc</color>d <link=terms>read</link> 1<2");
        Assert.Equal(layout.Text.Count(character => character != ' '), layout.Glyphs.Length); // Tags are plain text unless IsRich is set.

        layout.IsRich = true;
        var glyphs = layout.Glyphs;
        Assert.Equal(
            [Color.White, Color.Html("#f00"), Color.Html("#f00"), Color.White],
            glyphs[..4].ToArray().Select(glyph => glyph.Color));
        Assert.Equal(11, glyphs.Length);
        Assert.Equal("terms", layout.LinkAt(glyphs[5].Pen + new Vector2(2, 5)));
        Assert.Null(layout.LinkAt(glyphs[0].Pen + new Vector2(2, 5)));
    }

    [Fact]
    public void Text_is_laid_out_only_when_it_changes_and_without_allocating()
    {
        string[] clocks = ["11:47", "11:46"];
        var layout = Lay(clocks[0]);
        Show(clocks[0]);
        Show(clocks[1]);
        var (version, before) = (layout.Version, GC.GetAllocatedBytesForCurrentThread());
        Show(clocks[1]);
        var unchanged = layout.Version;
        Show(clocks[0]);
        var used = GC.GetAllocatedBytesForCurrentThread() - before;

        Assert.Equal(version, unchanged);
        Assert.Equal(version + 1, layout.Version);
        Assert.Equal(0, used);

        void Show(string text)
        {
            layout.Text = text;
            _ = layout.Glyphs;
        }
    }

    [Fact]
    public void The_font_has_every_letter_of_the_games_texts()
    {
        var missing = new SortedSet<char>();
        var options = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        foreach (var file in Directory.EnumerateFiles(Resources.ContentFolder, "*.json", SearchOption.AllDirectories))
        {
            if (Path.GetFileName(file) == "script.json") continue; // only speak.py reads it: it contains phonetic letters
            using var document = JsonDocument.Parse(File.ReadAllText(file), options);
            Read(document.RootElement);
        }
        Assert.Empty(missing);

        void Read(JsonElement element)
        {
            if (element.ValueKind == JsonValueKind.Object) foreach (var property in element.EnumerateObject()) Read(property.Value);
            if (element.ValueKind == JsonValueKind.Array) foreach (var item in element.EnumerateArray()) Read(item);
            if (element.ValueKind != JsonValueKind.String) return;
            foreach (var character in element.GetString()!)
            {
                if (character <= ' ' || character == '\u00a0') continue;
                if (!Resources.Font[FontStyle.Text].Letters.ContainsKey(character)) missing.Add(character);
                if (!Resources.Font[FontStyle.Sport].Letters.ContainsKey(char.ToUpperInvariant(character))) missing.Add(character);
            }
        }
    }
}
