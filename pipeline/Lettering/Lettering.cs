using System.Text.Json;

namespace Pipeline;

/// <summary>Settings of a lettering style. Lengths are units of the letters' grid, on which a capital's skeleton is 700 high.</summary>
/// <param name="Corner">Largest radius of rounded corners.</param>
/// <param name="IsNarrow">Uses the condensed widths and drawings.</param>
/// <param name="Slant">Degrees by which letters lean to the right.</param>
/// <param name="Track">Extra space after every letter.</param>
/// <param name="Joint">
/// Share of a curve's outer half that remains where the curve leaves a stem. 1 keeps the curve's full width. Only for lower-case letters.
/// </param>
/// <param name="LineHeight">Distance between two baselines, in capital heights.</param>
/// <param name="StoredHeight">Height of a capital in the distance field, in pixels.</param>
/// <param name="Growth">Distance by which the outlines are moved outwards at the end, in capital heights.</param>
public sealed record PenStyle(
    double PenWidth, double PenHeight, double Corner, bool IsNarrow, double Slant, double Space, double Track, double Joint,
    bool HasOnlyCapitals, string Kerning, float LineHeight, int StoredHeight, double Growth = 0)
{
    private static readonly PenStyle sport = new(190, 150, 40, true, 8, 112, 4, .1, true, "sport", 1.25f, 64);

    public static readonly Dictionary<FontStyle, PenStyle> All = new()
    {
        [FontStyle.Sport] = sport,
        [FontStyle.Text] = new(110, 96, 16, false, 0, 150, 2, .15, false, "text", 1.7f, 52),
        [FontStyle.Small] = new(118, 110, 16, false, 0, 150, 14, .15, false, "text", 1.7f, 36),
        // A low resolution is enough for wide rims around letters, because their edges are round.
        [FontStyle.Rim] = sport with { StoredHeight = 24, Growth = Font.RimReach },
    };
}

/// <summary>Outlines of a letter in capital heights, with the baseline at 0 and y down.</summary>
public sealed record Outline(Point[][] Rings, double Advance);

/// <summary>
/// Draws letters from their skeletons, which are the centre lines of their strokes in letters.svg. Reads the kerning from kerning.json.
/// </summary>
public sealed class Lettering(string folder)
{
    private const double CapitalHeight = 700, SmallHeight = 500;

    private readonly Dictionary<string, Skeleton> skeletons = Skeleton.ReadAll(FilesIn(folder)[0]);
    private readonly Dictionary<string, Dictionary<string, double>> kerning =
        JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, double>>>(File.ReadAllText(FilesIn(folder)[1]))!;

    public static string[] FilesIn(string folder) => [Path.Combine(folder, "letters.svg"), Path.Combine(folder, "kerning.json")];

    private sealed record Drawn(List<Point[]> Rings, double Left, double Right);

    /// <summary>Returns all characters that a style has.</summary>
    public IEnumerable<char> Characters(PenStyle style) =>
        from name in skeletons.Keys
        where name.Length == 5 && name[0] == 'u'
        let character = (char)Convert.ToInt32(name[1..], 16)
        where !style.HasOnlyCapitals || char.ToUpperInvariant(character) == character
        select character;

    /// <summary>Returns a letter without its accent. Both have the same kerning.</summary>
    public char PlainLetter(char character) =>
        skeletons.GetValueOrDefault(NameOf(character))?.Base is { } plain ? PlainLetter((char)Convert.ToInt32(plain[1..], 16)) : character;

    /// <summary>Returns pairs of letters with the change of the space between them, in capital heights.</summary>
    public IEnumerable<(char First, char Second, float Room)> Kerning(PenStyle style) =>
        kerning[style.Kerning].Select(pair => (pair.Key[0], pair.Key[1], (float)(pair.Value * UnitOf(style))));

    public static double UnitOf(PenStyle style) => 1 / (CapitalHeight + style.PenHeight);

    public Outline Write(char character, PenStyle style)
    {
        var drawn = Draw(NameOf(character), style, char.IsLower(character));
        var (left, right) = (drawn.Left, drawn.Right);
        if (char.IsDigit(character) && character != '0')
        {
            // All digits are as wide as the 0, so that they stand in columns.
            var zero = Draw(NameOf('0'), style, isSmall: false);
            var slack = zero.Right - zero.Left - (right - left);
            (left, right) = (left - slack / 2, right + slack / 2);
        }
        var (unit, lean) = (UnitOf(style), Math.Tan(style.Slant * Math.PI / 180));
        Point Place(Point point) =>
            new((point.X - left - (point.Y + CapitalHeight / 2) * lean) * unit, (point.Y - style.PenHeight / 2) * unit);
        return new Outline([.. drawn.Rings.Select(ring => ring.Select(Place).ToArray())], (right - left + style.Track) * unit);
    }

    private static string NameOf(char character) => $"u{(int)character:x4}";

    private Drawn Draw(string name, PenStyle style, bool isSmall, double? squeeze = null, double x = 0, double y = 0)
    {
        var skeleton = skeletons[name];
        var width = squeeze ?? (style.IsNarrow ? skeleton.NarrowAdvance / skeleton.Advance : 1);
        return skeleton.Base == null
            ? DrawSingle(skeleton, style, isSmall, width, x, y)
            : DrawWithMark(skeleton, style, isSmall, width);
    }

    private Drawn DrawWithMark(Skeleton skeleton, PenStyle style, bool isSmall, double squeeze)
    {
        var letter = Draw(skeleton.Base!, style, isSmall, squeeze);
        var mark = skeletons[skeleton.Mark!];
        // Distance from the middle line of the letter's stroke to that of the accent's stroke: half of both strokes' heights, and a gap.
        var gap = (style.PenHeight + style.PenHeight / PenDivisor(mark, style)) / 2 + 46;
        var y = mark.Place switch
        {
            null => Math.Min(skeleton.Y, (skeleton.Y > -750 ? -SmallHeight : -CapitalHeight) - gap),
            "below" => Math.Max(skeleton.Y, gap),
            _ => skeleton.Y,
        };
        var accent = Draw(mark.Name, style, isSmall, style.IsNarrow ? mark.Squeeze : 1, skeleton.X * squeeze, y);
        var wider = (skeleton.Advance - skeletons[skeleton.Base!].Advance) * squeeze;
        return new Drawn([.. letter.Rings, .. accent.Rings], letter.Left, letter.Right + wider);
    }

    private Drawn DrawSingle(Skeleton skeleton, PenStyle style, bool isSmall, double squeeze, double x, double y)
    {
        var advance = skeleton.Advance;
        if (style.IsNarrow && skeletons.TryGetValue(skeleton.Name + "-narrow", out var narrow))
            (skeleton, squeeze, advance) = (narrow, 1, narrow.Advance);

        var slimming = PenDivisor(skeleton, style);
        var (width, height) = (style.PenWidth / slimming, style.PenHeight / slimming);
        var reach = skeleton.Name.StartsWith("mark") ? 0 : style.PenHeight - height;

        Point Place(Point point)
        {
            var level = style.IsNarrow ? MoveLevel(-point.Y, skeleton.Levels) : -point.Y;
            // Stretches the letter up and down, so that a thinner pen still reaches the baseline and the height of other letters.
            level += reach * (Math.Clamp(level / (isSmall ? SmallHeight : CapitalHeight), 0, 1) - .5);
            return new Point(point.X * squeeze + x, y - level);
        }

        var strokes = skeleton.Strokes.Select(stroke => stroke.Map(Place)).ToArray();
        var corner = Math.Min(style.Corner, Math.Min(width, height) * .3);
        var pen = new Pen(width, height, corner, skeleton.CutsAcross, isSmall ? style.Joint : 1, skeleton.IsSolid);
        var rings = pen.Draw(strokes).ToList();

        // Slanting strokes end farther out than half the pen's width, and need more space.
        var skeletonXs = strokes.SelectMany(stroke => stroke.Segments)
            .SelectMany(segment => new[] { segment.Start.X, segment.End.X }).ToArray();
        var outlineXs = rings.SelectMany(ring => ring).Select(point => point.X).ToArray();
        var left = Math.Min(-width / 2, outlineXs.Min() - skeletonXs.Min());
        var right = advance * squeeze + Math.Max(width / 2, outlineXs.Max() - skeletonXs.Max());
        return new Drawn(rings, left, right);
    }

    /// <summary>Number by which the pen's size is divided; above 1 for letters with crowded strokes.</summary>
    private static double PenDivisor(Skeleton skeleton, PenStyle style) => 1 + skeleton.Dense * style.PenWidth / 1000;

    /// <summary>
    /// Returns the height at which a point of a normal letter lies in the condensed letter. Each letter can have a table of such heights,
    /// which keeps its round parts round.
    /// </summary>
    private static double MoveLevel(double level, (double From, double To)[] levels)
    {
        (double From, double To)[] all = [(-999, -999), (0, 0), .. levels, (CapitalHeight, CapitalHeight), (999, 999)];
        for (var i = 1; i < all.Length; i++)
        {
            var (low, high) = (all[i - 1], all[i]);
            if (low.From <= level && level <= high.From) return low.To + (high.To - low.To) * (level - low.From) / (high.From - low.From);
        }
        return level;
    }
}
