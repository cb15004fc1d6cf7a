using System.Text;
using System.Text.RegularExpressions;

namespace Pipeline;

/// <summary>A row of a text table, with its cells by column.</summary>
/// <param name="Place">File and line, for error messages.</param>
public sealed record TextRow(string Place, OrderedDictionary<string, string> Cells);

/// <summary>Reads a hand-written table. content/tables/NOTES.md describes its format.</summary>
public sealed partial class TextTable
{
    private sealed record Block(string[] Headings, bool IsFirst)
    {
        public HashSet<string> Seen { get; } = [];
    }

    private static readonly UTF8Encoding StrictUtf8 = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    private readonly List<TextRow> rows = [];
    private readonly List<(string Column, string Value)> constants = [];
    private readonly List<(string Column, string[] Others)> copies = [];

    public string Name { get; }
    public IReadOnlyList<TextRow> Rows => rows;

    /// <summary>Columns whose cells name rows of other tables, with the names of these tables.</summary>
    public Dictionary<string, string> Links { get; } = [];

    public TextTable(string name, IEnumerable<string> lines)
    {
        Name = name;
        Block? block = null;
        var number = 0;
        foreach (var written in lines)
        {
            var place = $"{name}.txt, line {++number}";
            if (written.StartsWith('#')) continue;
            var line = Remark().Replace(written, "");
            if (string.IsNullOrWhiteSpace(line)) block = null;
            else if (block != null) ReadRow(block, CellsOf(line), place);
            else if (!ReadRule(line)) block = new Block(CellsOf(line), IsFirst: rows.Count == 0);
        }
        foreach (var row in rows) ApplyRules(row.Cells);
    }

    public static TextTable Read(string file)
    {
        var (name, bytes) = (Path.GetFileNameWithoutExtension(file), File.ReadAllBytes(file));
        try
        {
            return new TextTable(name, StrictUtf8.GetString(bytes).ReplaceLineEndings("\n").Split('\n'));
        }
        catch (DecoderFallbackException fault)
        {
            var line = bytes.AsSpan(0, fault.Index).Count((byte)'\n') + 1;
            throw new InvalidDataException($"{name}.txt, line {line}: the text is not encoded in UTF-8.");
        }
    }

    public TextRow? Row(string column, string cell) => rows.Find(row => row.Cells.GetValueOrDefault(column) == cell);

    private bool ReadRule(string line)
    {
        if (Rule().Match(line) is not { Success: true } rule) return false;
        var (columns, rest) = (rule.Groups["columns"].Value.Split(' '), rule.Groups["rest"].Value);
        switch (rule.Groups["verb"].Value)
        {
            case "is": constants.Add((columns[0], rest)); break;
            case "sets": copies.Add((columns[0], rest.Split(' '))); break;
            default: foreach (var column in columns) Links.Add(column, rest); break;
        }
        return true;
    }

    /// <summary>
    /// Reads a row. The first block of a table creates the rows. Later blocks add columns to them, and find them by their first column.
    /// </summary>
    private void ReadRow(Block block, string[] cells, string place)
    {
        if (cells.Length != block.Headings.Length)
        {
            throw new InvalidDataException($"{place}: {cells.Length} cells under {block.Headings.Length} headings. "
                + "Separate cells by two or more spaces, and write - for an empty cell.");
        }
        if (!block.Seen.Add(cells[0])) throw new InvalidDataException($"{place}: '{cells[0]}' occurs twice.");
        if (block.IsFirst) rows.Add(new TextRow(place, []));
        var row = block.IsFirst
            ? rows[^1]
            : Row(block.Headings[0], cells[0]) ?? throw new InvalidDataException($"{place}: no row above is called '{cells[0]}'.");
        foreach (var (heading, cell) in block.Headings.Zip(cells))
            if (cell != "-") row.Cells[heading] = cell;
    }

    private void ApplyRules(OrderedDictionary<string, string> cells)
    {
        foreach (var (column, value) in constants) cells.TryAdd(column, value);
        foreach (var (column, others) in copies)
        {
            if (!cells.Remove(column, out var value)) continue;
            foreach (var other in others) cells[other] = value;
        }
    }

    private static string[] CellsOf(string line) => Gap().Split(line.Trim());

    [GeneratedRegex(@"^(?<columns>\w+( \w+)*?) (?<verb>is|sets|names?) (?<rest>\S.*?)\s*$")]
    private static partial Regex Rule();

    [GeneratedRegex(" {2,}")]
    private static partial Regex Gap();

    [GeneratedRegex(@"\s+# .*$")]
    private static partial Regex Remark();
}
