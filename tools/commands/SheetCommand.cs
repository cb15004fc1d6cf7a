namespace Tools;

/// <summary>
/// Saves a picture that shows all catalogue items of one kind, such as all players. <see cref="CatalogueSheets"/> defines the kinds.
/// </summary>
public sealed class SheetCommand : Command
{
    private static readonly string Kinds = string.Join('|', CatalogueSheets.Kinds.Keys);

    public override string Name => "sheet";
    public override string Summary => "Saves one picture that shows everything of a kind, such as all players.";
    public override string Operands => $"{Kinds} FILE.png";

    public override int Run(Arguments arguments)
    {
        var (kind, file) = (arguments.Operands[0], arguments.Operands[1]);
        if (!CatalogueSheets.Kinds.TryGetValue(kind, out var sheet))
            throw new UsageException($"There is no sheet of {kind}. There are: {Kinds}.");
        var screenshots = new Screenshots();
        screenshots.AddShot(sheet.Time, file);
        var scene = $"sheet-{kind}";
        var settings = new RunSettings
        {
            Scene = scene, Size = sheet.Size(), Prepare = world => DevelopmentScenes.PrepareFor(scene, world),
        };
        new ScriptedRun(settings, sheet.Time, screenshots).Run();
        return 0;
    }
}
