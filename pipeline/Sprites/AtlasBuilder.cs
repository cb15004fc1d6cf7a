using System.IO.Enumeration;
using System.Numerics;
using System.Text.Json;

namespace Pipeline;

/// <summary>Draws the pictures of one atlas, lays them onto pages and writes what the game loads.</summary>
public sealed class AtlasBuilder(string name, AtlasSettings settings, string artFolder, string targetFolder)
{
    /// <summary>Pixels around a sprite that repeat its edge. Together with places on every fourth pixel they keep
    /// neighbours apart in copies of a quarter of the size.</summary>
    private const int Gutter = 2, Grid = 4;

    private sealed record Stored(string Sheet, Picture Picture, Bitmap Ink, Rect Inked, float WorldUnit);

    public void Build()
    {
        var stored = settings.Sheets
            .SelectMany(sheet => PicturesOf(sheet.Value).Select(picture => (sheet, picture)))
            .AsParallel().AsOrdered()
            .Select(item => Store(item.sheet.Key, item.sheet.Value, item.picture))
            .ToList();

        var atlas = new Atlas();
        var jobs = new List<Action>();
        for (var first = 0; first < stored.Count;)
        {
            var count = CountThatFit(stored, first);
            jobs.Add(AddPage(atlas, stored.GetRange(first, count)));
            first += count;
        }
        Parallel.Invoke([.. jobs]);
        AddFurtherNames(atlas);
        atlas.Save(Path.Combine(targetFolder, name + Atlas.Extension));
    }

    private IEnumerable<Picture> PicturesOf(SheetSettings sheet)
    {
        var box = sheet.Box is [var width, var height] ? new Vector2(width, height) : (Vector2?)null;
        var colours = sheet.Variants == null ? null : EmblemColours.Read(Path.Combine(artFolder, sheet.Variants));
        foreach (var drawing in sheet.Drawings)
        {
            foreach (var picture in Picture.Read(Path.Combine(artFolder, drawing), box))
            {
                if (!FileSystemName.MatchesSimpleExpression(sheet.Pictures, picture.Name, ignoreCase: false)) continue;
                if (colours == null) yield return picture;
                else foreach (var variant in colours.Recolour(picture)) yield return variant;
            }
        }
    }

    private static Stored Store(string sheet, SheetSettings settings, Picture picture)
    {
        var drawn = Bitmap.Draw(picture, settings.Pixels);
        var part = drawn.Inked();
        var ink = drawn.Crop(part);
        ink.BleedColours();
        var inked = new Rect(part.Left / settings.Pixels, part.Top / settings.Pixels, part.Width / settings.Pixels, part.Height / settings.Pixels);
        return new Stored(sheet, picture, ink, inked, settings.WorldUnit);
    }

    /// <summary>How many of the next pictures one page takes. Pictures keep their order, so that those drawn together lie together.</summary>
    private int CountThatFit(List<Stored> stored, int first)
    {
        var (fit, tooMany) = (0, stored.Count - first + 1);
        while (tooMany - fit > 1)
        {
            var count = (fit + tooMany) / 2;
            if (Packer.Pack(SizesOf(stored.GetRange(first, count)), settings.Page, settings.Page) != null) fit = count;
            else tooMany = count;
        }
        return fit > 0 ? fit : throw new InvalidDataException($"'{stored[first].Picture.Name}' is larger than a page of {settings.Page} pixels.");
    }

    private static List<(int Width, int Height)> SizesOf(IEnumerable<Stored> stored) =>
        [.. stored.Select(item => (Room(item.Ink.Width), Room(item.Ink.Height)))];

    private static int Room(int length) => (length + 2 * Gutter + Grid - 1) / Grid * Grid;

    /// <summary>Adds the page's sprites to the atlas; the job that is returned draws and writes its pixels.</summary>
    private Action AddPage(Atlas atlas, List<Stored> stored)
    {
        var (width, height, places) = SmallestPage(SizesOf(stored));
        var page = new Texture($"{name}-{atlas.Pages.Count + 1}.qoi", width, height);
        atlas.Pages.Add(page);
        for (var i = 0; i < stored.Count; i++)
        {
            var (item, place) = (stored[i], places[i]);
            if (!atlas.Sheets.TryGetValue(item.Sheet, out var sheet)) atlas.Sheets.Add(item.Sheet, sheet = []);
            sheet.Add(new Sprite
            {
                Name = item.Picture.Name,
                Texture = page,
                Source = new Rect(place.X + Gutter, place.Y + Gutter, item.Ink.Width, item.Ink.Height),
                Size = item.Picture.Size,
                Inked = item.Inked,
                Pivot = item.Picture.Pivot,
                Cut = item.Picture.Cut,
                UnitsPerWorldUnit = item.WorldUnit,
                Marks = item.Picture.Marks,
            });
        }

        return () =>
        {
            var pixels = new Bitmap(width, height);
            for (var i = 0; i < stored.Count; i++) pixels.Paste(stored[i].Ink, places[i].X + Gutter, places[i].Y + Gutter, Gutter);
            Qoi.Save(pixels, Path.Combine(targetFolder, page.Name));
        };
    }

    private (int Width, int Height, (int X, int Y)[] Places) SmallestPage(List<(int Width, int Height)> sizes)
    {
        var side = Math.Max(sizes.Max(size => size.Width), (int)Math.Sqrt(sizes.Sum(size => (double)size.Width * size.Height)) / Grid * Grid);
        for (; ; side = Math.Min(settings.Page, side + 32))
        {
            if (Packer.Pack(sizes, side, settings.Page) is not { } places) continue;
            var height = places.Zip(sizes, (place, size) => place.Y + size.Height).Max();
            if (height <= side || side == settings.Page) return (side, height, places);
        }
    }

    private void AddFurtherNames(Atlas atlas)
    {
        var drawn = atlas.Sheets.Values.SelectMany(sheet => sheet).ToDictionary(sprite => sprite.Name);
        var further = settings.Names == null ? [] : FurtherNames.Read(Path.Combine(artFolder, settings.Names));
        foreach (var (sheet, names) in settings.Also ?? [])
            foreach (var (asked, picture) in names) further.Add((sheet, asked, picture));

        foreach (var (sheetName, asked, picture) in further)
        {
            if (!drawn.TryGetValue(picture, out var sprite))
                throw new InvalidDataException($"The sheet '{sheetName}' lists '{picture}', which no drawing has.");
            if (!atlas.Sheets.TryGetValue(sheetName, out var sheet)) atlas.Sheets.Add(sheetName, sheet = []);
            sheet.Add(asked == picture ? sprite : Renamed(sprite, asked));
        }
    }

    private static Sprite Renamed(Sprite sprite, string name) => new()
    {
        Name = name, Texture = sprite.Texture, Source = sprite.Source, Size = sprite.Size, Inked = sprite.Inked,
        Pivot = sprite.Pivot, Cut = sprite.Cut, UnitsPerWorldUnit = sprite.UnitsPerWorldUnit, Marks = sprite.Marks,
    };
}

/// <summary>A list of sheets and names under which the game asks for pictures that are drawn elsewhere.</summary>
public sealed record FurtherNames(Dictionary<string, FurtherNames.Sheet> Sheets, Dictionary<string, string> Files)
{
    public sealed record Sheet(string[] Pictures, Dictionary<string, string> Aliases);

    public static List<(string Sheet, string Name, string Picture)> Read(string file)
    {
        var names = JsonSerializer.Deserialize<FurtherNames>(File.ReadAllText(file), new JsonSerializerOptions { PropertyNamingPolicy = JsonNamingPolicy.CamelCase })!;
        return [
            .. names.Sheets.SelectMany(sheet => sheet.Value.Pictures.Select(picture => (sheet.Key, picture, picture))),
            .. names.Sheets.SelectMany(sheet => sheet.Value.Aliases.Where(alias => !sheet.Value.Pictures.Contains(alias.Key)).Select(alias => (sheet.Key, alias.Key, alias.Value))),
            .. names.Files.Select(path => (Path.GetDirectoryName(path.Key)!.Replace('\\', '/'), Path.GetFileName(path.Key), path.Value)),
        ];
    }
}
