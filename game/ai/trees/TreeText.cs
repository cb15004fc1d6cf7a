namespace FumbleStar;

/// <summary>A line of a tree's text, with the lines that stand indented below it.</summary>
internal sealed class TreeLine(string file, int number, int indent, string text)
{
    public readonly string File = file;
    public readonly int Number = number;
    public readonly int Indent = indent;
    public readonly string Text = text;
    public readonly List<TreeLine> Children = [];

    /// <summary>Settings for the line's task, as names and values. They are parsed once for all characters.</summary>
    public (string Name, string Value)[]? Settings;

    public string FirstWord => Text.Split([' ', ':'], 2)[0];

    public TreeException Error(string message) => new($"{File}:{Number}: {message}");
}

/// <summary>Mistake in a tree's text. The message begins with the file and the line.</summary>
public sealed class TreeException(string message) : Exception(message);

/// <summary>Parses text into lines that are nested by their indentation. "#" begins a comment.</summary>
internal static class TreeText
{
    public static List<TreeLine> Read(string file, string text)
    {
        var top = new List<TreeLine>();
        var ancestors = new Stack<TreeLine>(); // the last line and the lines that contain it
        foreach (var (index, raw) in text.Split('\n').Index())
        {
            var content = WithoutComment(raw).TrimEnd();
            var trimmed = content.TrimStart(' ');
            if (trimmed == "") continue;
            var line = new TreeLine(file, index + 1, content.Length - trimmed.Length, trimmed);
            if (trimmed[0] == '\t') throw line.Error("Indent with spaces, not with tabs.");
            while (ancestors.TryPeek(out var previous) && previous.Indent >= line.Indent) ancestors.Pop();
            var siblings = ancestors.TryPeek(out var parent) ? parent.Children : top;
            if (siblings.Count > 0 && siblings[0].Indent != line.Indent) throw line.Error("The indentation matches no line above.");
            siblings.Add(line);
            ancestors.Push(line);
        }
        return top;
    }

    private static string WithoutComment(string line)
    {
        var quoted = false;
        for (var i = 0; i < line.Length; i++)
        {
            if (line[i] == '"') quoted = !quoted;
            if (line[i] == '#' && !quoted) return line[..i];
        }
        return line;
    }
}
