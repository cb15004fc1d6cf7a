using Pipeline;

switch (args)
{
    case []:
    case ["build"]:
        var art = Path.Combine(Resources.ContentFolder, "art");
        Directory.CreateDirectory(Resources.BuiltFolder);
        foreach (var (name, settings) in AtlasSettings.Read(Path.Combine(art, "sheets.json")))
        {
            var watch = System.Diagnostics.Stopwatch.StartNew();
            new AtlasBuilder(name, settings, art, Resources.BuiltFolder).Build();
            Console.WriteLine($"{name}: {watch.Elapsed.TotalSeconds:0.0} s");
        }
        var time = System.Diagnostics.Stopwatch.StartNew();
        new FontBuilder(Path.Combine(art, "lettering"), Resources.BuiltFolder).Build();
        Console.WriteLine($"letters: {time.Elapsed.TotalSeconds:0.0} s");
        return 0;

    case ["sheet", var sheet, var file]:
        ContactSheet.Draw(sheet).SavePng(file);
        return 0;

    case ["scene", var sheet, var file]:
        Pages.DrawScene(sheet, 1920, 1080).SavePng(file);
        return 0;

    case ["specimen", var file]:
        Specimen.Draw().SavePng(file);
        return 0;

    default:
        Console.Error.WriteLine("pipeline build | sheet NAME FILE.png | specimen FILE.png");
        return 1;
}
