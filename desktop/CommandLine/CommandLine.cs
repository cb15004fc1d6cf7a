using System.Globalization;
using System.Text;
using Engine;
using FumbleStar;

namespace Desktop;

/// <summary>Runs the command that was typed, and prints the help.</summary>
/// <param name="play">Runs the game. It is used if the first word is an option or missing.</param>
/// <param name="others">Commands that the first word can name.</param>
public sealed class CommandLine(Command play, params Command[] others)
{
    /// <summary>What users type to start the program, for the help and error messages.</summary>
    public static string Program { get; } =
        Directory.Exists(Path.Combine(AppContext.BaseDirectory, "content")) ? "./fumblestar" // published, without its sources
        : OperatingSystem.IsLinux() ? "./play" : "dotnet run --project tools -c Release --";

    /// <summary>Runs a command, writes errors to the terminal, and returns the program's exit code.</summary>
    public int Run(string[] words)
    {
        // Numbers and dates look the same in every language, even if an environment variable of .NET switches off InvariantGlobalization.
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
        EngineLog.Written += ErrorStream.Write;
        NativeHeap.ReturnLargeBlocksWhenFreed();
        try
        {
            var result = RunCommand(words);
            return result == 0 && EngineLog.ErrorCount > 0 ? 1 : result;
        }
        catch (Exception fault) when (fault is UsageException or NoScreenException)
        {
            Console.Error.WriteLine(fault.Message);
            return 2;
        }
        catch (Exception fault)
        {
            EngineLog.Error(fault.ToString());
            return 1;
        }
    }

    /// <summary>Runs a command and returns its exit code. Throws a <see cref="UsageException"/> if the words are wrong.</summary>
    public int RunCommand(IReadOnlyList<string> words)
    {
        var named = words.Count > 0 && !words[0].StartsWith('-');
        if (words.Any(word => word is "--help" or "-h" or "-?") || named && words[0] == "help")
        {
            Console.Write(Help(words));
            return 0;
        }
        var command = named
            ? others.FirstOrDefault(c => c.Name == words[0])
              ?? throw new UsageException($"There is no command \"{words[0]}\"."
                  + (Hint.ClosestTo(words[0], others.Select(c => c.Name)) ?? Hint.SeeHelpOf()))
            : play;
        return command.Run(new Arguments(command, named ? words.Skip(1).ToList() : words));
    }

    private string Help(IReadOnlyList<string> words)
    {
        var text = new StringBuilder();
        if (others.FirstOrDefault(command => words.Contains(command.Name)) is { } asked)
        {
            text.AppendLine($"{Program} {asked.Name} {asked.Operands}".TrimEnd()).AppendLine($"  {asked.Summary}");
            Describe(text, asked);
            return text.ToString();
        }
        text.AppendLine($"Fumble Star 2. Start it with {Program.TrimEnd(' ', '-')} and have a good match!").AppendLine();
        text.AppendLine("Options:");
        Describe(text, play);
        if (others.Length == 0) return text.ToString();
        text.AppendLine().AppendLine($"Other commands ({Program} COMMAND --help explains each):");
        foreach (var command in others) text.AppendLine($"  {command.Name,-28}{command.Summary}");
        return text.ToString();
    }

    private static void Describe(StringBuilder text, Command command)
    {
        foreach (var option in command.Options)
        {
            var lines = option.Help.Split('\n');
            var head = option.ToString();
            if (head.Length > 26) text.AppendLine($"  {head}").AppendLine($"{"",30}{lines[0]}");
            else text.AppendLine($"  {head,-28}{lines[0]}");
            foreach (var line in lines.Skip(1)) text.AppendLine($"{"",30}{line}");
        }
        if (command.Notes != "") text.AppendLine().AppendLine(command.Notes);
    }
}
