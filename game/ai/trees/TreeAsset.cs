namespace FumbleStar;

/// <summary>Behaviour tree as written in content/trees, shared by all characters. NOTES.md there explains the format.</summary>
public sealed class TreeAsset
{
    private const string Folder = "trees";

    private static Dictionary<string, TreeAsset> loaded = [];
    private static DateTime lastChange = NewestFile();

    private readonly List<TreeLine> variables = [];
    private readonly Dictionary<string, TreeAsset> includedTrees = [];

    /// <param name="text">Declarations of variables, and one root node with its children.</param>
    /// <param name="load">Loads the trees that this one uses; null to load them from content/trees.</param>
    public TreeAsset(string name, string text, Func<string, TreeAsset>? load = null)
    {
        Name = name;
        var file = $"content/{Folder}/{name}.txt";
        foreach (var line in TreeText.Read(file, text))
        {
            if (TreeVariables.Declares(line)) variables.Add(line);
            else if (Root is null) Root = line;
            else throw line.Error("A tree can only have one root node. Put this one below it.");
        }
        if (Root is null) throw new TreeException($"{file}: The tree is empty.");
        LoadIncludedTrees(Root, load ?? Load);
        Create(); // reports mistakes now, not during a match
    }

    public string Name { get; }
    internal TreeLine Root { get; } = null!;

    /// <summary>This tree, or its latest version if the file was edited while the game runs.</summary>
    internal TreeAsset Newest => loaded.GetValueOrDefault(Name, this);

    /// <summary>Returns the tree in content/trees/NAME.txt.</summary>
    public static TreeAsset Load(string name) => Load(name, loaded, []);

    private static TreeAsset Load(string name, Dictionary<string, TreeAsset> known, List<string> includedFrom)
    {
        if (known.TryGetValue(name, out var asset)) return asset;
        if (includedFrom.Contains(name))
            throw new TreeException($"The tree {name} uses itself: {string.Join(" > ", includedFrom)} > {name}.");
        if (Resources.Text($"{Folder}/{name}") is not { } text)
            throw new TreeException($"There is no tree \"{name}\" in content/{Folder}.");
        return known[name] = new TreeAsset(name, text, part => Load(part, known, [.. includedFrom, name]));
    }

    /// <summary>
    /// Reloads all trees if a file has changed, so that trees can be edited while the game runs. If a file has a mistake, the old trees
    /// stay.
    /// </summary>
    /// <param name="changed">Time of the latest change; null to read it from the files.</param>
    public static void ReloadChanged(DateTime? changed = null)
    {
        var newest = changed ?? NewestFile();
        if (newest == lastChange) return;
        lastChange = newest;
        try
        {
            var reloaded = new Dictionary<string, TreeAsset>();
            foreach (var name in loaded.Keys) Load(name, reloaded, []);
            loaded = reloaded;
            EngineLog.Message("The behaviour trees have been reloaded.");
        }
        catch (TreeException error)
        {
            EngineLog.Warning(error.Message);
        }
    }

    private static DateTime NewestFile()
    {
        var folder = new DirectoryInfo(Path.Combine(Resources.ContentFolder, Folder));
        return folder.Exists ? folder.EnumerateFiles().Select(file => file.LastWriteTimeUtc).DefaultIfEmpty().Max() : default;
    }

    private void LoadIncludedTrees(TreeLine line, Func<string, TreeAsset> load)
    {
        if (TreeBuilder.NameOfIncludedTree(line) is { } name) includedTrees[name] = load(name);
        foreach (var child in line.Children) LoadIncludedTrees(child, load);
    }

    internal TreeAsset IncludedTree(string name) => includedTrees[name];

    /// <summary>Declares the variables of this tree and of all trees that it uses.</summary>
    internal void Declare(TreeVariables all)
    {
        foreach (var line in variables) all.Declare(line);
        foreach (var part in includedTrees.Values) part.Declare(all);
    }

    /// <summary>Creates the tree's nodes and variables for one character.</summary>
    internal TreeInstance Create()
    {
        var all = new TreeVariables();
        Declare(all);
        var builder = new TreeBuilder(all);
        return new TreeInstance(builder.Build(this), builder.Tasks, all);
    }

    public override string ToString() => Name;
}
