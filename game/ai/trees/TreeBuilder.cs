using System.Reflection;
using System.Text.RegularExpressions;

namespace FumbleStar;

/// <summary>Builds the nodes of a behaviour tree from its text.</summary>
internal sealed partial class TreeBuilder(TreeVariables variables)
{
    private static readonly Dictionary<string, Type> TaskTypes = typeof(TreeBuilder).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(BehaviorTask)) && !type.IsAbstract)
        .ToDictionary(type => type.Name);

    private TreeAsset asset = null!;

    public List<BehaviorTask> Tasks { get; } = [];

    public TreeNode Build(TreeAsset tree)
    {
        var outer = asset;
        asset = tree;
        var root = Build(tree.Root, tree.Root.Text);
        asset = outer;
        return root;
    }

    /// <summary>Returns the name of the tree that a line includes by "use"; null if it includes none.</summary>
    public static string? NameOfIncludedTree(TreeLine line) =>
        UsePattern().Match(line.Text) is { Success: true } match ? match.Groups[1].Value : null;

    /// <param name="line">Line on which the node stands.</param>
    /// <param name="text">Part of the line that has not been read yet.</param>
    private TreeNode Build(TreeLine line, string text)
    {
        var word = text.Split([' ', ':'], 2)[0];
        var rest = text[word.Length..].Trim();
        return word switch
        {
            "selector" => WithTitle(new Selector(Children(line)), line, rest),
            "sequence" => WithTitle(new Sequence(Children(line)), line, rest),
            "parallel" => WithTitle(new Parallel(Children(line)), line, rest),
            "not" => new Inverter(Child(line, rest)),
            "succeed" => new ForcedResult(Child(line, rest), TaskResult.Success),
            "fail" => new ForcedResult(Child(line, rest), TaskResult.Failure),
            "repeat" => BuildRepeat(line, rest),
            "use" => Build(asset.IncludedTree(rest)),
            _ => BuildTask(line, word, rest),
        };
    }

    private static TreeNode WithTitle(TreeNode node, TreeLine line, string rest)
    {
        if (rest != "" && rest[0] != ':') throw line.Error("Write a title after a colon, and child nodes on the lines below.");
        node.Title = rest.TrimStart(':').Trim();
        return node;
    }

    private TreeNode[] Children(TreeLine line) =>
        line.Children.Count > 0
            ? line.Children.Select(child => Build(child, child.Text)).ToArray()
            : throw line.Error("This node needs child nodes.");

    /// <summary>Builds the child of a node that has exactly one. The child stands on the node's line or below it.</summary>
    private TreeNode Child(TreeLine line, string rest)
    {
        if (rest != "") return Build(line, rest);
        return line.Children is [var only] ? Build(only, only.Text) : throw line.Error("This node needs exactly one child node.");
    }

    private Repeat BuildRepeat(TreeLine line, string rest)
    {
        var word = rest.Split(' ', 2)[0];
        return int.TryParse(word, out var times) && times > 0
            ? new Repeat(Child(line, rest[word.Length..].Trim()), times)
            : new Repeat(Child(line, rest), Repeat.ForEver);
    }

    // --- Tasks ---

    private BehaviorTask BuildTask(TreeLine line, string name, string rest)
    {
        if (!TaskTypes.TryGetValue(name, out var type)) throw line.Error($"There is no task \"{name}\".");
        var task = (BehaviorTask)Activator.CreateInstance(type)!;
        task.Title = name;
        var writtenSettings = new HashSet<string>();
        foreach (var (setting, value) in line.Settings ??= [.. ReadSettings(line, name, rest)])
        {
            WriteSetting(task, setting, value, line);
            writtenSettings.Add(setting);
        }
        BindToVariables(task, writtenSettings);
        Tasks.Add(task);
        return task;
    }

    private static IEnumerable<(string Name, string Value)> ReadSettings(TreeLine line, string task, string rest)
    {
        foreach (var settings in line.Children.Select(child => child.Text).Prepend(rest))
        {
            var end = 0;
            foreach (Match setting in SettingPattern().Matches(settings))
            {
                if (setting.Index != end) break;
                end = setting.Index + setting.Length;
                yield return (setting.Groups[1].Value, setting.Groups[2].Value);
            }
            if (end != settings.Length) throw line.Error($"{task} can't read \"{settings[end..]}\". A setting is written as name=value.");
        }
    }

    private void WriteSetting(BehaviorTask task, string name, string value, TreeLine line)
    {
        if (task.GetType().GetField(name) is not { } field) throw line.Error($"{task.GetType().Name} has no setting \"{name}\".");
        if (!field.FieldType.IsSubclassOf(typeof(SharedVariable)))
        {
            var constant = TreeVariables.ReadValue(value, field.FieldType)
                ?? throw line.Error($"{name} can't be {value}.{Choices(field.FieldType)}");
            field.SetValue(task, constant);
        }
        else if (variables.Find(value) is { } variable)
        {
            if (variable.GetType() != field.FieldType)
                throw line.Error($"{name} can't use the variable {value}, which has another type.");
            field.SetValue(task, variable);
        }
        else
        {
            var type = field.FieldType.GenericTypeArguments[0];
            var constant = TreeVariables.ReadValue(value, type)
                ?? throw line.Error($"{name} can't be {value}, and there is no such variable.");
            field.SetValue(task, TreeVariables.NewShared(type, constant));
        }
    }

    private static string Choices(Type type) => type.IsEnum ? $" Choose from {string.Join(", ", Enum.GetNames(type))}." : "";

    /// <summary>
    /// Binds each setting that the tree doesn't mention to the variable of the same name, such as evadeDistance to EvadeDistance.
    /// </summary>
    private void BindToVariables(BehaviorTask task, HashSet<string> writtenSettings)
    {
        foreach (var field in task.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            if (writtenSettings.Contains(field.Name)) continue;
            var variable = variables.Find(char.ToUpperInvariant(field.Name[0]) + field.Name[1..]);
            if (variable?.GetType() == field.FieldType) field.SetValue(task, variable);
        }
    }

    [GeneratedRegex("""^(?:(?:not|succeed|fail|repeat|\d+) )*use (\S+)$""")]
    private static partial Regex UsePattern();

    [GeneratedRegex("""(\w+)=("[^"]*"|\S+)\s*""")]
    private static partial Regex SettingPattern();
}
