using System.Globalization;
using System.Numerics;

namespace Desktop;

/// <summary>Parses the words after a command into the options and operands that the command declares.</summary>
public sealed class Arguments
{
    private readonly Dictionary<string, List<string>> values = [];
    private readonly List<string> operands = [];

    public Arguments(Command command, IReadOnlyList<string> words)
    {
        Words = words;
        for (var i = 0; i < words.Count; i++)
        {
            if (!words[i].StartsWith('-'))
            {
                operands.Add(words[i]);
                continue;
            }
            var option = Find(command, words[i]);
            if (option.Values != "" && i + 1 == words.Count) throw new UsageException($"--{option.Name} needs {option.Values}.");
            var value = option.Values == "" ? "" : words[++i];
            if (!values.TryGetValue(option.Name, out var given)) values[option.Name] = given = [];
            if (given.Count > 0 && !option.Many) throw new UsageException($"--{option.Name} can only be given once.");
            given.Add(value);
        }
        var operandCount = command.Operands.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length;
        if (operands.Count > operandCount)
            throw new UsageException($"\"{operands[operandCount]}\" is not expected here.{Hint.SeeHelpOf(command)}");
        if (operands.Count < operandCount) throw new UsageException($"Usage: {CommandLine.Program} {command.Name} {command.Operands}");
    }

    private static Option Find(Command command, string word)
    {
        var name = word.TrimStart('-');
        return command.Options.FirstOrDefault(option => option.Name == name)
            ?? throw new UsageException($"There is no option {word}."
                + (Hint.ClosestTo(name, command.Options.Select(option => option.Name), "--") ?? Hint.SeeHelpOf(command)));
    }

    /// <summary>All words after the command, as they were typed.</summary>
    public IReadOnlyList<string> Words { get; }

    public IReadOnlyList<string> Operands => operands;
    public bool Has(string option) => values.ContainsKey(option);
    public string? Text(string option) => values.TryGetValue(option, out var given) ? given[0] : null;
    public IReadOnlyList<string> AllTexts(string option) => values.TryGetValue(option, out var given) ? given : [];

    public int? Integer(string option) => Text(option) is not { } text ? null
        : int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number
        : throw new UsageException($"--{option} needs a whole number, not \"{text}\".");

    /// <summary>The option's value as a whole number of at least 1; null if not given.</summary>
    public int? Count(string option) => Integer(option) is not { } number ? null
        : number > 0 ? number : throw new UsageException($"--{option} needs a number above 0, not {number}.");

    /// <summary>How many processes run in parallel: --jobs, or one per processor core.</summary>
    /// <param name="most">Upper limit, such as the number of matches to simulate.</param>
    public int Jobs(int most) => Math.Min(Count("jobs") ?? Environment.ProcessorCount, most);

    /// <summary>The option's value as a size in pixels, such as 1280x720; null if not given.</summary>
    public Vector2? Size(string option) => Text(option) is not { } text ? null
        : Numbers(text, "x") is [>= 16 and <= 8192 and var width, >= 16 and <= 8192 and var height] ? new Vector2(width, height)
        : throw new UsageException($"--{option} needs WIDTHxHEIGHT, such as 1280x720, not \"{text}\".");

    /// <summary>Splits a text at a separator, and parses the parts as whole numbers. A part that is not a number becomes -1.</summary>
    public static int[] Numbers(string text, string between) =>
        text.Split(between).Select(part => int.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : -1).ToArray();

    public double? Seconds(string option) => Text(option) is { } text ? Seconds(text, $"--{option}") : null;

    public static double Seconds(string text, string where) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) && seconds is >= 0 and < 1e6
            ? seconds
            : throw new UsageException($"{where} needs a number of seconds such as 2.5, not \"{text}\".");
}

/// <summary>Ends of error messages that say what to type instead.</summary>
public static class Hint
{
    /// <summary>Suggests the known word that is most similar to a mistyped one. Null if none is similar.</summary>
    public static string? ClosestTo(string word, IEnumerable<string> known, string prefix = "")
    {
        var closest = known.Select(name => (Name: name, Distance: Distance(word, name))).OrderBy(guess => guess.Distance).FirstOrDefault();
        return closest.Name is not null && closest.Distance <= Math.Max(1, word.Length / 2)
            ? $" Did you mean {prefix}{closest.Name}?"
            : null;
    }

    /// <summary>Refers to the help for a command, or to the general help.</summary>
    public static string SeeHelpOf(Command? command = null) =>
        $" See {CommandLine.Program} {(command is null or PlayCommand ? "" : $"{command.Name} ")}--help.";

    /// <summary>Levenshtein distance, ignoring case: letters to add, drop or change to turn one word into the other.</summary>
    private static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var diagonal = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var changed = diagonal + (char.ToLowerInvariant(a[i - 1]) == char.ToLowerInvariant(b[j - 1]) ? 0 : 1);
                diagonal = row[j];
                row[j] = Math.Min(changed, Math.Min(row[j], row[j - 1]) + 1);
            }
        }
        return row[^1];
    }
}
