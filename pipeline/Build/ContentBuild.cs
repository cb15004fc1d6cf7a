using System.Diagnostics;
using System.Security.Cryptography;
using System.Text.Json;

namespace Pipeline;

/// <summary>Brings the folder "built" up to date with "content": takes what it has, then what the cache has, and makes the rest.</summary>
public sealed class ContentBuild
{
    private const string KeyFile = "key";

    private readonly string _art = Path.Combine(Resources.ContentFolder, "art");
    private readonly ContentCache _cache = new();

    public void Run()
    {
        Directory.CreateDirectory(Resources.BuiltFolder);
        var products = Products().ToList();
        foreach (var folder in Directory.EnumerateDirectories(Resources.BuiltFolder))
            if (products.All(product => product.Name != Path.GetFileName(folder))) Directory.Delete(folder, recursive: true);

        var programKey = ProgramKey();
        Parallel.ForEach(products, product => BringUpToDate(product, product.Key(programKey)));
        _cache.ForgetUnused();
    }

    private IEnumerable<Product> Products()
    {
        foreach (var (name, settings) in AtlasSettings.Read(Path.Combine(_art, "sheets.json")))
        {
            var inputs = settings.Files.Select(file => Path.Combine(_art, file)).ToList();
            yield return new Product(name, JsonSerializer.Serialize(settings), inputs, folder => new AtlasBuilder(name, settings, _art, folder).Build());
        }
        var lettering = Path.Combine(_art, "lettering");
        yield return new Product(FontBuilder.ProductName, "", Lettering.FilesIn(lettering), folder => new FontBuilder(lettering, folder).Build());
    }

    private void BringUpToDate(Product product, string key)
    {
        var target = Path.Combine(Resources.BuiltFolder, product.Name);
        var keyFile = Path.Combine(target, KeyFile);
        if (File.Exists(keyFile) && File.ReadAllText(keyFile) == key) return;

        // Made beside its place and then put there, so that nobody ever sees half of it.
        var made = Directory.CreateDirectory($"{target}.{Environment.ProcessId}").FullName;
        if (!_cache.TryTake(key, made))
        {
            var watch = Stopwatch.StartNew();
            product.Make(made);
            File.WriteAllText(Path.Combine(made, KeyFile), key);
            _cache.Keep(key, made);
            Console.WriteLine($"Made {product.Name} in {watch.Elapsed.TotalSeconds:0.0} s.");
        }
        if (Directory.Exists(target)) Directory.Delete(target, recursive: true);
        Directory.Move(made, target);
    }

    /// <summary>A changed program may make other things of the same drawings.</summary>
    private static string ProgramKey()
    {
        string[] folders = ["pipeline", "engine/Content", "engine/Text"];
        var sources = folders.SelectMany(folder => Directory.EnumerateFiles(Path.Combine(Resources.Root, folder), "*.cs", SearchOption.AllDirectories))
            .Where(file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}"))
            .Append(Path.Combine(Resources.Root, "Directory.Packages.props"));
        return string.Concat(sources.Select(file => Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(file)))).Order());
    }
}
