using Engine;
using Pipeline;

namespace Tests;

/// <summary>Hand-written tables of the catalogue.</summary>
public sealed class TextTableTests
{
    private const string Boots = """
        # What is worn on feet.
        Timestamp is 2026-12-30  # for all
        ColorTrim sets ColorHeel ColorSole

        Id  ShortCode  FirstName
        1   hooves     Clip Clop  # not for horses
        2   buns       -

        ShortCode  ColorBase  ColorTrim
        buns       #ffffff    #1d2233
        hooves     #f2553d    -
        """;

    [Fact]
    public void Later_blocks_and_column_rules_complete_the_rows_of_a_table()
    {
        var rows = new TextTable("Boots", Boots.Split('\n')).Rows
            .Select(row => string.Join(", ", row.Cells.Select(cell => $"{cell.Key} {cell.Value}")));
        Assert.Equal(
        [
            "Id 1, ShortCode hooves, FirstName Clip Clop, ColorBase #f2553d, Timestamp 2026-12-30",
            "Id 2, ShortCode buns, ColorBase #ffffff, Timestamp 2026-12-30, ColorHeel #1d2233, ColorSole #1d2233",
        ], rows);
    }

    [Theory]
    [InlineData("1   hooves     Clip  Clop", "line 6: 4 cells under 3 headings.")]
    [InlineData("2   hooves     Clip Clop", "line 7: '2' occurs twice.")]
    [InlineData("1   hoofs      Clip Clop", "line 11: no row above is called 'hooves'.")]
    public void A_mistake_in_a_table_is_reported_with_its_line(string row, string problem)
    {
        var lines = Boots.Split('\n');
        lines[5] = row;
        Assert.Contains(problem, Assert.Throws<InvalidDataException>(() => new TextTable("Boots", lines)).Message);
    }

    [Fact]
    public void Letters_of_another_encoding_are_named_with_their_line()
    {
        using var folder = new TemporaryFolder();
        File.WriteAllBytes(folder.File("Boots.txt"), [.. "Id  ShortCode\n1   caf"u8, 0xE9, .. "\n"u8]);
        Assert.Contains("Boots.txt, line 2:", Assert.Throws<InvalidDataException>(() => TextTable.Read(folder.File("Boots.txt"))).Message);
    }

    [Theory]
    [InlineData("#f2553d", "#f2553d")]
    [InlineData("#f2553d80", "#f2553d80")]
    [InlineData("#000000", "#000000")]
    [InlineData("#000abc", "#100abc")]
    [InlineData("#0a1b2c", "#101b2c")]
    [InlineData("#0a1b2c80", "#101b2c80")]
    public void A_colour_cell_is_read_as_written_except_for_leading_zeros(string written, string read) =>
        Assert.Equal(Color.Html(read), Color.FromInt(CellParser.Color(written)));
}
