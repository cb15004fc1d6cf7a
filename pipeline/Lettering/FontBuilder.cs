namespace Pipeline;

/// <summary>Writes all letters of all styles into one distance field.</summary>
public sealed class FontBuilder(string letteringFolder, string targetFolder)
{
    /// <summary>
    /// Largest distance from a letter's edge that is stored, in capital heights. The outlines around texts on buttons need a sixth of a
    /// capital height. The rest is for the soft edges of these outlines in small text.
    /// </summary>
    private const double FarthestEdge = .2;
    private const int PageWidth = 2048;

    public static readonly string OutputName = Path.GetDirectoryName(Font.FileName)!;

    private sealed record Stored(FontStyle Style, char Character, Letterform Form, byte[] Distances);

    public void Build()
    {
        var lettering = new Lettering(letteringFolder);
        var stored = PenStyle.All
            .SelectMany(style => lettering.Characters(style.Value).Select(character => (style, character)))
            .AsParallel().AsOrdered()
            .Select(item => Store(lettering, item.style.Key, item.style.Value, item.character))
            .ToList();

        var sizes = stored.Select(item => ((int)item.Form.Source.Width, (int)item.Form.Source.Height)).ToList();
        var places = Packer.Pack(sizes, PageWidth, 2 * PageWidth) ?? throw new InvalidDataException("The letters need a larger page.");
        var height = places.Zip(sizes, (place, size) => place.Y + size.Item2).Max();
        var page = new byte[PageWidth * height];
        var typefaces = PenStyle.All.Select(style => NewTypeface(lettering, style.Key, style.Value)).ToArray();
        for (var i = 0; i < stored.Count; i++)
        {
            var (item, (x, y), (width, rows)) = (stored[i], places[i], sizes[i]);
            for (var row = 0; row < rows; row++) Array.Copy(item.Distances, row * width, page, (y + row) * PageWidth + x, width);
            typefaces[(int)item.Style].Letters.Add(item.Character, item.Form with { Source = new Rect(x, y, width, rows) });
        }

        var font = new Font
        {
            Texture = new Texture($"{OutputName}/distances.gray", PageWidth, height),
            DistanceRange = 2 * (float)FarthestEdge,
            Typefaces = typefaces,
        };
        File.WriteAllBytes(Path.Combine(targetFolder, Path.GetFileName(font.Texture.Name)), page);
        font.Save(Path.Combine(targetFolder, Path.GetFileName(Font.FileName)));
    }

    private static Typeface NewTypeface(Lettering lettering, FontStyle style, PenStyle pen)
    {
        var typeface = new Typeface
        {
            Style = style,
            HasOnlyCapitals = pen.HasOnlyCapitals,
            Space = (float)((pen.Space + pen.PenWidth) * Lettering.UnitOf(pen)),
            LineHeight = pen.LineHeight,
        };
        foreach (var (first, second, room) in lettering.Kerning(pen)) typeface.Kerning.Add((first, second), room);
        return typeface;
    }

    private static Stored Store(Lettering lettering, FontStyle style, PenStyle pen, char character)
    {
        var outline = lettering.Write(character, pen);
        var rings = outline.Rings.Select(ring => ring.Select(point => point * pen.StoredHeight).ToArray());
        var field = new DistanceField(rings, FarthestEdge * pen.StoredHeight, pen.Growth * pen.StoredHeight);
        var pixel = 1f / pen.StoredHeight;
        var box = new Rect(field.Left * pixel, -(field.Top + field.Height) * pixel, field.Width * pixel, field.Height * pixel);
        var form = new Letterform(new Rect(0, 0, field.Width, field.Height), box, (float)outline.Advance, lettering.PlainLetter(character));
        return new Stored(style, character, form, field.Measure());
    }
}
