/*
 * Turns vector drawings into the pages and the index of one atlas. Build collects the pictures of
 * all sheets, lets Store draw and trim them in parallel, and hands them group by group to
 * AtlasPages, which places them and adds their sprites to the atlas. Only then can AddAliases give
 * existing sprites further names, and the index is saved last. Patterns from the settings decide
 * which pictures are taken, enlarged, grouped or renamed.
 */
using System.IO.Enumeration;
using System.Numerics;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Pipeline;

/// <summary>Draws the pictures of one sprite atlas, packs them onto pages, and writes the files that the game loads.</summary>
public sealed class AtlasBuilder(string name, AtlasSettings settings, string artFolder, string targetFolder)
{
    private readonly Regex[][] groups = [.. (settings.Together ?? []).Select(static group => Array.ConvertAll(group, PatternOf))];

    public void Build()
    {
        var stored = settings.Sheets
            .SelectMany(sheet => PicturesOf(sheet.Value).Select(picture => (sheet, picture)))
            .AsParallel().AsOrdered()
            .Select(item => Store(item.sheet.Key, item.sheet.Value, item.picture))
            .ToList();

        var atlas = new Atlas();
        var pages = new AtlasPages(name, settings.Page, targetFolder);
        // Pictures without a group share the key null and so are packed together. The groups are
        // added one after another, because a page's number comes from the count of pages in the
        // atlas.
        foreach (var together in stored.GroupBy(GroupOf)) pages.Add(atlas, [.. together]);
        AddAliases(atlas);
        atlas.Save(Path.Combine(targetFolder, Atlas.FileName));
    }

    private IEnumerable<Picture> PicturesOf(SheetSettings sheet)
    {
        // Only a box of exactly two numbers gives a usual size.
        Vector2? usualSize = sheet.Box is [var width, var height] ? new Vector2(width, height) : null;
        var pictures = sheet.Drawings
            .SelectMany(drawing => Picture.Read(Path.Combine(artFolder, drawing), usualSize))
            .Where(picture => Matches(picture.Name, sheet.Pictures));
        // The filter has seen the names in the drawings, not those of the recoloured variants.
        if (sheet.Variants == null) return pictures;
        var colors = EmblemColors.Read(Path.Combine(artFolder, sheet.Variants));
        return pictures.SelectMany(colors.Recolor);
    }

    /// <summary>
    /// Returns the index of a picture's group, and the number in the picture's name; null if it is in no group. Pictures with the same
    /// group and number get separate pages, because the game shows them without the others.
    /// </summary>
    private (int Group, string Number)? GroupOf(StoredPicture stored)
    {
        // The first group with a matching pattern wins. If the first group holds "Fans/Row_#", the
        // picture "Row_12" of the sheet "Fans" gets (0, "12"). A pattern without "#" gives an
        // empty number, so its pictures stay together.
        for (var group = 0; group < groups.Length; group++)
            foreach (var pattern in groups[group])
                if (pattern.Match($"{stored.Sheet}/{stored.Picture.Name}") is { Success: true } match)
                    return (group, match.Groups["number"].Value);
        return null;
    }

    /// <summary>
    /// Translates "*" to any text and "#" to a captured number; everything else is literal. The
    /// whole name must match.
    /// </summary>
    private static Regex PatternOf(string written)
    {
        var pattern = Regex.Escape(written).Replace(@"\*", ".*").Replace(@"\#", @"(?<number>\d+)");
        return new Regex($"^{pattern}$");
    }

    /// <summary>
    /// A leading "!" inverts the rest of the pattern: "!*_Old" takes all names that don't end in
    /// "_Old".
    /// </summary>
    private static bool Matches(string name, string pattern) => pattern.StartsWith('!')
        ? !Matches(name, pattern[1..])
        : FileSystemName.MatchesSimpleExpression(pattern, name, ignoreCase: false);

    private static float TimesLarger(SheetSettings settings, Picture picture)
    {
        foreach (var (pattern, times) in settings.Larger ?? [])
            if (Matches(picture.Name, pattern)) return times;
        return 1;
    }

    private static StoredPicture Store(string sheet, SheetSettings settings, Picture picture)
    {
        // Pixels per unit of the drawing. At a scale of 3, a width of 10.1 gives 30.3 and is
        // rounded up to 31 pixels, but 10.003 gives 30.009 and stays at 30.
        var scale = settings.Pixels * TimesLarger(settings, picture);
        // Ignores up to a hundredth of a pixel, which is a rounding error.
        var (width, height) = ((int)MathF.Ceiling(picture.Size.X * scale - .01f), (int)MathF.Ceiling(picture.Size.Y * scale - .01f));
        using var svg = new SKSvg();
        svg.FromSvg(picture.Svg.ToString(SaveOptions.DisableFormatting));
        var drawn = Bitmap.Draw(width, height, canvas =>
        {
            canvas.Scale(scale);
            canvas.DrawPicture(svg.Picture);
        });
        if (drawn.CutOut(new SKRectI(0, 0, width, height), StoredPicture.Gutter) is not var (pixels, ink))
            throw new InvalidDataException($"The picture '{picture.Name}' is fully transparent.");
        // The ink is measured in pixels without the gutter; dividing by the scale brings it back
        // to units of the drawing, like the picture's size.
        var visible = new Rect(ink.Left / scale, ink.Top / scale, ink.Width / scale, ink.Height / scale);
        return new StoredPicture(sheet, picture, pixels, visible, settings.WorldUnit);
    }

    private void AddAliases(Atlas atlas)
    {
        // Names must be unique across all sheets, or ToDictionary throws. As the dictionary is
        // filled before any alias is added, an alias can't refer to another alias.
        var drawn = atlas.Sheets.Values.SelectMany(sheet => sheet).ToDictionary(sprite => sprite.Name);
        foreach (var (sheet, own) in settings.Sheets)
            if (own.Variants != null)
                foreach (var team in EmblemColors.Read(Path.Combine(artFolder, own.Variants)).Teams)
                    Add(sheet, $"{team.Code}{EmblemColors.Own}", team.Code);
        foreach (var (sheet, names) in settings.Also ?? [])
            foreach (var (name, pattern) in names)
            {
                // The group around the pattern makes both anchors apply to each alternative of
                // "a|b".
                var rule = new Regex($"^(?:{pattern})$");
                var matches = drawn.Keys.Select(picture => rule.Match(picture)).Where(static match => match.Success).ToArray();
                if (matches is []) throw new InvalidDataException($"The sheet '{sheet}' lists '{pattern}', which no drawing has.");
                // Sheet and name can use captures: with the pattern "Hat_(.+)" and the name
                // "Cap_$1", the drawing "Hat_Red" also becomes "Cap_Red".
                foreach (var match in matches) Add(match.Result(sheet), match.Result(name), match.Value);
            }

        void Add(string sheetName, string name, string picture)
        {
            if (!drawn.TryGetValue(picture, out var sprite))
                throw new InvalidDataException($"The sheet '{sheetName}' lists '{picture}', which no drawing has.");
            if (!atlas.Sheets.TryGetValue(sheetName, out var sheet)) atlas.Sheets.Add(sheetName, sheet = []);
            sheet.Add(name == sprite.Name ? sprite : Renamed(sprite, name));
        }
    }

    /// <summary>
    /// An alias shares the page and the area of its sprite, so it costs no pixels. A property that
    /// is added to Sprite must be copied here too, or aliases lose it.
    /// </summary>
    private static Sprite Renamed(Sprite sprite, string name) => new()
    {
        Name = name, Texture = sprite.Texture, Source = sprite.Source, Size = sprite.Size, TrimmedRect = sprite.TrimmedRect,
        Pivot = sprite.Pivot, SliceBorders = sprite.SliceBorders, UnitsPerWorldUnit = sprite.UnitsPerWorldUnit, Marks = sprite.Marks,
    };
}
