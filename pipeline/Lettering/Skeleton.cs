/*
 * Turns the elements of a drawing file into records, keyed by id. ReadAll picks the elements, Read
 * converts the attributes of one, and ReadStrokes splits its path data by regular expressions into
 * subpaths, commands and numbers. Each subpath becomes one stroke, whose segments join end to end.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Pipeline;

/// <summary>
/// The centre lines and settings of a letter or accent in letters.svg, which explains the values. Squeeze scales an accent's width in the
/// condensed style.
/// </summary>
public sealed partial record Skeleton(
    string Name, Stroke[] Strokes, double Advance, double NarrowAdvance, double Squeeze, double Dense, (double From, double To)[] Levels,
    bool CutsAcross, bool IsSolid, string? Base, string? Mark, double X, double Y, string? Place)
{
    /// <summary>
    /// An element with a data-base attribute but no path data is kept too, and gets an empty stroke
    /// list. A repeated id makes ToDictionary throw.
    /// </summary>
    public static Dictionary<string, Skeleton> ReadAll(string file) =>
        XDocument.Load(file).Descendants()
            .Where(element => element.Attribute("id") != null && (element.Attribute("d") != null || element.Attribute("data-base") != null))
            .Select(Read).ToDictionary(skeleton => skeleton.Name);

    private static Skeleton Read(XElement element)
    {
        string? Value(string name) => (string?)element.Attribute("data-" + name);
        double Number(string name) => Value(name) is { } text ? Parse(text) : 0;
        // "10 20 30 40" becomes (10, 20) and (30, 40). An odd count fails at pair[1].
        var levels = (Value("levels") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(Parse).Chunk(2).Select(pair => (pair[0], pair[1]));

        return new Skeleton(
            (string)element.Attribute("id")!, [.. ReadStrokes((string?)element.Attribute("d") ?? "")],
            Number("advance"), Number("narrow"), Number("squeeze"), Number("dense"), [.. levels],
            Value("cut") == "n", Value("fill") != null, Value("base"), Value("mark"), Number("x"), Number("y"), Value("place"));
    }

    /// <summary>Reads path data made of the absolute commands M, L, C and Z.</summary>
    private static IEnumerable<Stroke> ReadStrokes(string data)
    {
        foreach (Match part in Subpath().Matches(data))
        {
            var isClosed = part.Value.Contains('Z');
            var segments = new List<Segment>();
            Point? at = null;
            foreach (Match command in Command().Matches(part.Value))
            {
                var numbers = NumberPattern().Matches(command.Value).Select(number => Parse(number.Value)).ToArray();
                var points = numbers.Chunk(2).Select(pair => new Point(pair[0], pair[1])).ToArray();
                // A curve takes two handles and an end, other commands a single point. The loop
                // runs through all points, so an L with four numbers gives two lines.
                var step = command.Value[0] == 'C' ? 3 : 1;
                for (var i = 0; i < points.Length; i += step)
                {
                    // The first point of a subpath only sets where the stroke starts.
                    if (at is { } from)
                    {
                        segments.Add(step == 3
                            ? new Segment(from, points[i], points[i + 1], points[i + 2], true)
                            : Segment.Line(from, points[i]));
                    }
                    at = points[i + step - 1];
                }
            }
            // PenLine joins the last segment of a closed stroke to its first, so the two must
            // meet. "M0 0L10 0L10 10Z" gets a third line back to (0, 0).
            if (isClosed && Point.Distance(segments[0].Start, segments[^1].End) > .01)
                segments.Add(Segment.Line(segments[^1].End, segments[0].Start));
            yield return new Stroke(isClosed, [.. segments]);
        }
    }

    private static double Parse(string number) => double.Parse(number, CultureInfo.InvariantCulture);

    [GeneratedRegex("M[^M]*")]
    private static partial Regex Subpath();

    [GeneratedRegex("[MLC][^MLCZ]*")]
    private static partial Regex Command();

    /// <summary>
    /// A minus sign or a second decimal point starts a new number: "10-.5" gives 10 and -.5.
    /// </summary>
    [GeneratedRegex(@"-?\d*\.?\d+")]
    private static partial Regex NumberPattern();
}
