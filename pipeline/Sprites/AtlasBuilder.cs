using System.IO.Enumeration;
using System.Numerics;
using SkiaSharp;

namespace Pipeline;

/// <summary>Draws the pictures of one atlas, lays them onto pages and writes what the game loads.</summary>
public sealed class AtlasBuilder(string name, AtlasSettings settings, string artFolder, string targetFolder)
{
    /// <summary>Pixels around a sprite that repeat its edge. Together with places on every fourth pixel they keep
    /// neighbours apart in copies of a quarter of the size.</summary>
    private const int Gutter = 2, Grid = 4;

    /// <summary>Layers are cut into columns of one width, eight of which fill a page without a gap.</summary>
    private const int ColumnWidth = 256 - 2 * Gutter;

    private sealed record Stored(string Sheet, Picture Picture, Bitmap Pixels, Rect Inked, float WorldUnit);

    public void Build()
    {
        var stored = settings.Sheets
            .SelectMany(sheet => PicturesOf(sheet.Value).Select(picture => (sheet, picture)))
            .AsParallel().AsOrdered()
            .SelectMany(item => Store(item.sheet.Key, item.sheet.Value, item.picture))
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
        atlas.Save(Path.Combine(targetFolder, Atlas.FileName));
    }

    private IEnumerable<Picture> PicturesOf(SheetSettings sheet)
    {
        var pictures = sheet.Drawings.SelectMany(drawing => Read(Path.Combine(artFolder, drawing), sheet))
            .Where(picture => Matches(picture.Name, sheet.Pictures));
        if (sheet.Variants == null) return pictures;
        var colours = EmblemColours.Read(Path.Combine(artFolder, sheet.Variants));
        return pictures.SelectMany(colours.Recolour);
    }

    private static IEnumerable<Picture> Read(string drawing, SheetSettings sheet) => sheet switch
    {
        { Layers: [var left, var top, var width, var height], Pivot: [var x, var y] } =>
            Picture.ReadLayers(drawing, new Vector2(left, top), new Vector2(width, height), new Vector2(x, y)),
        { Box: [var width, var height] } => Picture.Read(drawing, new Vector2(width, height)),
        _ => Picture.Read(drawing, null),
    };

    private static bool Matches(string name, string pattern) => pattern.StartsWith('!')
        ? !Matches(name, pattern[1..])
        : FileSystemName.MatchesSimpleExpression(pattern, name, ignoreCase: false);

    private static float TimesLarger(SheetSettings settings, Picture picture)
    {
        foreach (var (pattern, times) in settings.Larger ?? [])
            if (Matches(picture.Name, pattern)) return times;
        return 1;
    }

    private static IEnumerable<Stored> Store(string sheet, SheetSettings settings, Picture picture)
    {
        var scale = settings.Pixels * TimesLarger(settings, picture);
        using var drawing = new Drawing(picture, scale);
        if (settings.Layers == null)
        {
            var stored = Cut(picture, new SKRectI(0, 0, drawing.Width, drawing.Height));
            yield return stored ?? throw new InvalidDataException($"Nothing is to be seen of the picture '{picture.Name}'.");
            yield break;
        }
        for (var (left, column) = (0, 1); left < drawing.Width; left += ColumnWidth)
            if (Cut(picture with { Name = $"{picture.Name}.{column}" }, new SKRectI(left, 0, left + ColumnWidth, drawing.Height)) is { } stored)
            {
                column++;
                yield return stored;
            }

        Stored? Cut(Picture piece, SKRectI part)
        {
            if (drawing.Draw(part, Gutter) is not var (pixels, ink)) return null;
            var unit = 1 / scale;
            return new Stored(sheet, piece, pixels, new Rect(ink.Left * unit, ink.Top * unit, ink.Width * unit, ink.Height * unit), settings.WorldUnit);
        }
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
        [.. stored.Select(item => (Room(item.Pixels.Width), Room(item.Pixels.Height)))];

    private static int Room(int length) => (length + Grid - 1) / Grid * Grid;

    /// <summary>Adds the page's sprites to the atlas; the job that is returned draws and writes its pixels.</summary>
    private Action AddPage(Atlas atlas, List<Stored> stored)
    {
        var (width, height, places) = SmallestPage(SizesOf(stored));
        var page = new Texture($"{name}/{atlas.Pages.Count + 1}.qoi", width, height);
        atlas.Pages.Add(page);
        for (var i = 0; i < stored.Count; i++)
        {
            var (item, place) = (stored[i], places[i]);
            if (!atlas.Sheets.TryGetValue(item.Sheet, out var sheet)) atlas.Sheets.Add(item.Sheet, sheet = []);
            sheet.Add(new Sprite
            {
                Name = item.Picture.Name,
                Texture = page,
                Source = new Rect(place.X + Gutter, place.Y + Gutter, item.Pixels.Width - 2 * Gutter, item.Pixels.Height - 2 * Gutter),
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
            for (var i = 0; i < stored.Count; i++) pixels.Paste(stored[i].Pixels, places[i].X, places[i].Y);
            Qoi.Save(pixels, Path.Combine(targetFolder, Path.GetFileName(page.Name)));
        };
    }

    private (int Width, int Height, (int X, int Y)[] Places) SmallestPage(List<(int Width, int Height)> sizes)
    {
        var side = (int)Math.Sqrt(sizes.Sum(size => (double)size.Width * size.Height)) / Grid * Grid;
        while (true)
        {
            if (Packer.Pack(sizes, side, side) is { } places)
                return (places.Zip(sizes, (place, size) => place.X + size.Width).Max(), places.Zip(sizes, (place, size) => place.Y + size.Height).Max(), places);
            side = Math.Min(settings.Page, side + 8 * Grid);
        }
    }

    private void AddFurtherNames(Atlas atlas)
    {
        var drawn = atlas.Sheets.Values.SelectMany(sheet => sheet).ToDictionary(sprite => sprite.Name);
        var further = settings.Names == null ? [] : FurtherNames.Read(Path.Combine(artFolder, settings.Names));
        foreach (var (sheet, own) in settings.Sheets)
            if (own.Variants != null)
                foreach (var team in EmblemColours.Read(Path.Combine(artFolder, own.Variants)).Teams) further.Add((sheet, $"{team.Code}{EmblemColours.Own}", team.Code));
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
