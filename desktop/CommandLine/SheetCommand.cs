using System.Numerics;
using FumbleStar;

namespace Desktop;

/// <summary>Draws a part of the catalogue into one picture.</summary>
public sealed class SheetCommand : Command
{
    private static readonly string Kinds = string.Join('|', CatalogueSheets.Kinds.Keys);

    public override string Name => "sheet";
    public override string Summary => "Draws a part of the catalogue into one picture.";
    public override string Operands => $"{Kinds} FILE.png";

    public override int Run(Arguments arguments)
    {
        var (kind, file) = (arguments.Operands[0], arguments.Operands[1]);
        if (!CatalogueSheets.Kinds.ContainsKey(kind)) throw new UsageException($"There is no sheet of {kind}, but of {Kinds}.");
        var pictures = new Pictures();
        pictures.AddShot(0, file);
        new GameRun(new RunSettings { Scene = $"sheet-{kind}", Size = new Vector2(1920, 1200), Pictures = pictures, Seconds = 0 }).Run();
        return 0;
    }
}
