using System.Diagnostics;
using System.Security.Cryptography;
using System.Text.Json;
using SkiaSharp;
using Svg.Skia;

namespace Pipeline;

/// <summary>Brings the folder "built" up to date with "content": takes what it has, then what the cache has, and makes the rest.</summary>
public sealed class ContentBuild
{
    private const string KeyFile = "key";
    private static readonly TimeSpan LongestBuild = TimeSpan.FromMinutes(5);

    private readonly string art = Path.Combine(Resources.ContentFolder, "art");
    private readonly ContentCache cache = new();

    public void Run()
    {
        Directory.CreateDirectory(Resources.BuiltFolder);
        using var turn = WaitForTurn();
        var products = Products().ToList();
        foreach (var folder in Directory.EnumerateDirectories(Resources.BuiltFolder))
            if (products.All(product => product.Name != Path.GetFileName(folder))) Directory.Delete(folder, recursive: true);

        var programKey = ProgramKey();
        Parallel.ForEach(products, product => BringUpToDate(product, product.Key(programKey)));
        cache.ForgetUnused();
    }

    /// <summary>Two builds of one clone, such as the game's and the tests', come one after the other.</summary>
    private static FileStream WaitForTurn()
    {
        var patience = Stopwatch.StartNew();
        while (true)
        {
            try
            {
                return new FileStream(Path.Combine(Resources.BuiltFolder, "turn"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (patience.Elapsed < LongestBuild)
            {
                Thread.Sleep(50);
            }
        }
    }

    private IEnumerable<Product> Products()
    {
        foreach (var (name, settings) in AtlasSettings.Read(Path.Combine(art, "sheets.json")))
        {
            var inputs = settings.Files.Select(file => Path.Combine(art, file)).ToList();
            yield return new Product(name, JsonSerializer.Serialize(settings), inputs, folder => new AtlasBuilder(name, settings, art, folder).Build());
        }
        var lettering = Path.Combine(art, "lettering");
        yield return new Product(FontBuilder.ProductName, "", Lettering.FilesIn(lettering), folder => new FontBuilder(lettering, folder).Build());
        yield return Catalogue.Product(Path.Combine(Resources.ContentFolder, "tables"), art);
    }

    private void BringUpToDate(Product product, string key)
    {
        var target = Path.Combine(Resources.BuiltFolder, product.Name);
        var keyFile = Path.Combine(target, KeyFile);
        if (File.Exists(keyFile) && File.ReadAllText(keyFile) == key) return;

        // Made beside its place and then put there, so that nobody ever sees half of it.
        var made = Directory.CreateDirectory(target + ".new").FullName;
        if (!cache.TryTake(key, made))
        {
            var watch = Stopwatch.StartNew();
            product.Make(made);
            File.WriteAllText(Path.Combine(made, KeyFile), key);
            cache.Keep(key, made);
            Console.WriteLine($"Made {product.Name} in {watch.Elapsed.TotalSeconds:0.0} s.");
        }
        if (Directory.Exists(target)) Directory.Delete(target, recursive: true);
        Directory.Move(made, target);
    }

    /// <summary>A changed program may make other things of the same drawings.</summary>
    private static string ProgramKey()
    {
        string[] sources =
        [
            .. Directory.GetFiles(Path.Combine(Resources.Root, "pipeline", "Sprites")),
            .. Directory.GetFiles(Path.Combine(Resources.Root, "pipeline", "Lettering")),
            Path.Combine(Resources.Root, "engine", "Content", "Atlas.cs"),
            Path.Combine(Resources.Root, "engine", "Content", "BinaryContent.cs"),
            Path.Combine(Resources.Root, "engine", "Text", "Font.cs"),
        ];
        var hashes = sources.Order(StringComparer.Ordinal).Select(file => Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(file))));
        return $"{typeof(SKSurface).Assembly.FullName} {typeof(SKSvg).Assembly.FullName} {string.Concat(hashes)}";
    }
}
