using System.Diagnostics;
using System.Text.Json;

namespace Pipeline;

/// <summary>
/// Brings the folder "built" up to date with "content". Keeps outputs that are current, copies others from the cache, and makes the rest.
/// </summary>
public sealed class ContentBuild
{
    private const string KeyFile = "key";
    private static readonly TimeSpan LongestBuild = TimeSpan.FromMinutes(5);

    private static readonly string Art = Path.Combine(Resources.ContentFolder, "art");
    private static readonly string[] SpriteSources =
        Sources("pipeline/Sprites", "engine/Content/Atlas.cs", "engine/Content/BinaryContent.cs");
    private static readonly string[] StadiumSources = [.. Sources("pipeline/Stadiums"), .. SpriteSources];

    private readonly ContentCache cache = new();

    public void Run()
    {
        Directory.CreateDirectory(Resources.BuiltFolder);
        // Waits for other builds, because the game and the tests may be built at the same time.
        using var turn = FileLock.Acquire(Path.Combine(Resources.BuiltFolder, "turn"), LongestBuild);
        var outputs = Outputs();
        foreach (var folder in Directory.EnumerateDirectories(Resources.BuiltFolder))
            if (outputs.All(output => output.Name != Path.GetFileName(folder))) Directory.Delete(folder, recursive: true);

        Parallel.ForEach(outputs, BringUpToDate);
        cache.DeleteUnused();
    }

    private static BuildOutput[] Outputs() =>
    [
        .. AtlasSettings.Read(Path.Combine(Art, "sheets.json")).Select(static atlas => Sprites(atlas.Key, atlas.Value)),
        .. Drawings("shapes").Select(static drawing => Sprites($"shapes-{NameOf(drawing)}", AtlasSettings.OfScreen(drawing))),
        .. Drawings("stadium/stages").Select(Stadium),
        .. Drawings("offers").Select(Offer),
        Letters(),
        Tables(),
    ];

    private static BuildOutput Sprites(string name, AtlasSettings settings) => new(
        name, JsonSerializer.Serialize(settings), [.. settings.Files.Select(static file => Path.Combine(Art, file)), .. SpriteSources],
        folder => new AtlasBuilder(name, settings, Art, folder).Build());

    private static BuildOutput Stadium(string drawing)
    {
        var name = $"stage-{NameOf(drawing)}";
        return new(name, "", [drawing, .. StadiumSources], folder => new StadiumConverter(name, drawing, folder).Build());
    }

    private static BuildOutput Offer(string drawing) => new(
        $"offer-{NameOf(drawing)}", "", [drawing, .. Sources("pipeline/Sprites/Bitmap.cs")],
        // Draws the whole picture into one file, because the server sends it to the game.
        folder => Bitmap.DrawFile(drawing).SavePng(Path.Combine(folder, "picture.png")));

    private static BuildOutput Letters()
    {
        var lettering = Path.Combine(Art, "lettering");
        var sources = Sources("pipeline/Lettering", "pipeline/Sprites/Packer.cs", "engine/Text/Font.cs", "engine/Content/BinaryContent.cs");
        return new(FontBuilder.OutputName, "", [.. Lettering.FilesIn(lettering), .. sources],
            folder => new FontBuilder(lettering, folder).Build());
    }

    private static BuildOutput Tables()
    {
        var (tables, economy) = (Path.Combine(Resources.ContentFolder, "tables"), Path.Combine(Resources.ContentFolder, "economy"));
        string[] texts = [.. FilesIn(tables, "*.txt"), .. FilesIn(economy, "*.txt")];
        var (faces, emblems) = (Path.Combine(Art, "character", "parts.svg"), Path.Combine(Art, "emblems", "teams.json"));
        var sources = Sources("pipeline/Tables", "pipeline/Sprites/Picture.cs", "pipeline/Sprites/EmblemColors.cs");
        return new("JSONData", "", [.. texts, faces, emblems, .. sources],
            folder => new Catalogue(texts.Select(TextTable.Read), new PlayerFaces(faces), EmblemColors.Read(emblems)).Write(folder));
    }

    private void BringUpToDate(BuildOutput output)
    {
        var key = output.Key();
        var target = Path.Combine(Resources.BuiltFolder, output.Name);
        var keyFile = Path.Combine(target, KeyFile);
        if (File.Exists(keyFile) && File.ReadAllText(keyFile) == key) return;

        // The output is made in a temporary folder and then moved, so that no other process finds half of it.
        var made = Directory.CreateDirectory(target + ".new").FullName;
        if (!cache.TryCopyTo(made, key))
        {
            var watch = Stopwatch.StartNew();
            output.Make(made);
            File.WriteAllText(Path.Combine(made, KeyFile), key);
            cache.Store(made, key);
            Console.WriteLine($"Made {output.Name} in {watch.Elapsed.TotalSeconds:0.0} s.");
        }
        if (Directory.Exists(target)) Directory.Delete(target, recursive: true);
        Directory.Move(made, target);
    }

    /// <summary>
    /// Returns source files whose code affects an output. They count as inputs: when one changes, the output is made again.
    /// </summary>
    private static string[] Sources(params string[] paths) => [.. paths
        .Select(path => Path.Combine(Resources.Root, path))
        .SelectMany(path => Directory.Exists(path) ? FilesIn(path, "*.cs") : [path])];

    private static string[] Drawings(string folder) => FilesIn(Path.Combine(Art, folder), "*.svg");

    private static string NameOf(string drawing) => Path.GetFileNameWithoutExtension(drawing);

    private static string[] FilesIn(string folder, string pattern) =>
        [.. Directory.GetFiles(folder, pattern).Order(StringComparer.Ordinal)];
}
