using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;

namespace Pipeline;

/// <summary>
/// The drawing of a stadium, divided into planes: parallax layers at different distances. Each plane has things that stand still and things
/// that move.
/// </summary>
/// <param name="Definitions">The gradients that its shapes use.</param>
/// <param name="Dyes">Colours of the drawing that are mixed with a team's colour, and its share in each of them.</param>
public sealed partial record StadiumSvg(
    XElement Definitions, IReadOnlyList<StadiumPlane> Planes, IReadOnlyDictionary<string, float> Dyes, TimeOfDayColors Colors)
{
    private static readonly XNamespace Namespace = "http://www.w3.org/2000/svg";
    private static readonly XName Group = Namespace + "g";

    public static StadiumSvg Read(string file)
    {
        var root = XDocument.Load(file).Root!;
        var planes = root.Descendants(Group)
            .Where(group => group.Attribute("data-share") != null)
            .Where(group => group.Elements(Group).All(inner => inner.Attribute("data-share") == null))
            .Select(group => new StadiumPlane(Text(group, "id"), Number(Text(group, "data-share")),
                [.. Divide(group, group => group, Matrix3x2.Identity)]));
        var dyes = Text(root, "data-dyes").Split(' ', StringSplitOptions.RemoveEmptyEntries).Chunk(2)
            .ToDictionary(dye => dye[0], dye => Number(dye[1]));
        return new StadiumSvg(root.Element(Namespace + "defs")!, [.. planes], dyes,
            new TimeOfDayColors(Text(root, "data-light"), Text(root, "data-haze"), Text(root, "data-sky"), Text(root, "data-ground")));
    }

    /// <summary>
    /// Divides the content of a group, from back to front. Shapes that stand still are kept together if nothing that moves is between them.
    /// </summary>
    /// <param name="within">Puts shapes into copies of the groups around them.</param>
    private static IEnumerable<StadiumObject> Divide(XElement group, Func<XElement, XElement> within, Matrix3x2 place)
    {
        var stillShapes = new List<XElement>();
        foreach (var child in group.Elements())
        {
            if (!child.DescendantsAndSelf(Group).Any(IsSpecial))
            {
                stillShapes.Add(child);
                continue;
            }
            if (stillShapes.Count > 0) yield return new Drawn(within(Copy(group, stillShapes)), IsVeil: false);
            stillShapes.Clear();
            foreach (var thing in Special(child, shape => within(Copy(group, [shape])), PlaceOf(child) * place)) yield return thing;
        }
        if (stillShapes.Count > 0) yield return new Drawn(within(Copy(group, stillShapes)), IsVeil: false);
    }

    private static bool IsSpecial(XElement group) =>
        group.Attribute("data-seats") != null || group.Attribute("data-veil") != null || group.Attribute("data-move") != null
        || Text(group, "id") == "frame";

    private static IEnumerable<StadiumObject> Special(XElement group, Func<XElement, XElement> within, Matrix3x2 place)
    {
        if (group.Attribute("data-seats") is { } seats)
            return [Seats.Read(seats.Value.Split(' ').Select(Number).ToArray(), place)];
        if (group.Attribute("data-veil") != null) return [new Drawn(within(group), IsVeil: true)];
        if (group.Attribute("data-move") is { } move) return [Moving(move.Value, place, group)];
        if (Text(group, "id") == "frame") return [Moving("frame", Matrix3x2.Identity, group)];
        return Divide(group, within, place);

        // Things that move are drawn around their own origin, with the strokes and colours of the groups around them.
        static Moving Moving(string move, Matrix3x2 place, XElement group)
        {
            var styles = group.Ancestors(Group).Select(WithoutPlace).ToList();
            var alone = WithoutPlace(group);
            alone.Add(group.Elements());
            var things = Divide(alone, shape => styles.Aggregate(shape, (inner, style) => Copy(style, [inner])), Matrix3x2.Identity);
            return new Moving(move, place, [.. things]);
        }
    }

    private static XElement Copy(XElement group, IEnumerable<XElement> content) => new(Group, group.Attributes(), content);

    private static XElement WithoutPlace(XElement group) =>
        new(Group, group.Attributes().Where(attribute => attribute.Name != "transform"));

    private static Matrix3x2 PlaceOf(XElement group)
    {
        var place = Matrix3x2.Identity;
        foreach (Match step in Steps().Matches(Text(group, "transform")))
        {
            var numbers = step.Groups[2].Value.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries).Select(Number).ToArray();
            place = step.Groups[1].Value switch
            {
                "translate" => Matrix3x2.CreateTranslation(numbers[0], numbers[1]),
                "scale" => Matrix3x2.CreateScale(numbers[0], numbers[^1]),
                "rotate" => Matrix3x2.CreateRotation(numbers[0] * MathF.PI / 180),
                var other => throw new InvalidDataException($"A moving object can't be inside \"{other}\"."),
            } * place;
        }
        return place;
    }

    [GeneratedRegex(@"(\w+)\(([^)]*)\)")]
    private static partial Regex Steps();

    private static string Text(XElement element, string attribute) => (string?)element.Attribute(attribute) ?? "";
    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}

/// <summary>Colours of the time of day: the light on everything, the haze in the distance, the top of the sky, and the ground.</summary>
public sealed record TimeOfDayColors(string Light, string Haze, string Sky, string Turf);

/// <param name="Share">
/// Share of the camera's movement (parallax): 1 on the field, less behind it, more in front of it; 0 for the ground and the weather.
/// </param>
public sealed record StadiumPlane(string Name, float Share, IReadOnlyList<StadiumObject> Things);

public abstract record StadiumObject;

/// <param name="IsVeil">True for haze that only tints what is behind it.</param>
public sealed record Drawn(XElement Shape, bool IsVeil) : StadiumObject;

/// <summary>A part of a stadium that moves.</summary>
/// <param name="Move">Kind of movement, followed by its numbers, such as "rise 10 -40 5".</param>
/// <param name="Place">Transforms the part's coordinates to those of the group around it.</param>
public sealed record Moving(string Move, Matrix3x2 Place, IReadOnlyList<StadiumObject> Things) : StadiumObject
{
    /// <summary>Returns the bounding box of the area that the thing can cover while it moves, in stored pixels.</summary>
    /// <param name="area">Area that the thing covers while it stands still, in stored pixels from its own origin.</param>
    public SKRectI ReachOf(SKRectI area)
    {
        var words = Move.Split(' ');
        var numbers = words[1..].Select(word => float.Parse(word, CultureInfo.InvariantCulture)).ToArray();
        var farthest = new Vector2(Math.Max(-area.Left, area.Right), Math.Max(-area.Top, area.Bottom));
        var (low, high) = words[0] switch
        {
            "turn" or "spin" => (new Vector2(-farthest.Length()), new Vector2(farthest.Length())),
            "slew" or "roam" => (new Vector2(-farthest.X, area.Top), new Vector2(farthest.X, area.Bottom)),
            _ => (new Vector2(area.Left, area.Top), new Vector2(area.Right, area.Bottom)),
        };
        var way = words[0] switch
        {
            "go" or "roam" or "rise" => new Vector2(numbers[0], numbers[1]),
            "hop" => new Vector2(0, -numbers[0]),
            _ => Vector2.Zero,
        } * Shape.Scale;
        (low, high) = (low + Vector2.Min(way, Vector2.Zero), high + Vector2.Max(way, Vector2.Zero));

        var place = Place;
        place.Translation *= Shape.Scale;
        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in (ReadOnlySpan<Vector2>)[low, high, new(low.X, high.Y), new(high.X, low.Y)])
        {
            var placed = Vector2.Transform(corner, place);
            (least, most) = (Vector2.Min(least, placed), Vector2.Max(most, placed));
        }
        return new SKRectI((int)MathF.Floor(least.X), (int)MathF.Floor(least.Y), (int)MathF.Ceiling(most.X), (int)MathF.Ceiling(most.Y));
    }
}

/// <summary>A row of places for the crowd.</summary>
/// <param name="First">Position of the first place.</param>
/// <param name="Size">Scale of the people here; 1 is the crowd's normal size.</param>
/// <param name="Haze">Strength of the haze in front of this row.</param>
public sealed record Seats(Vector2 First, int Count, float Step, float Size, float Haze) : StadiumObject
{
    /// <summary>Extent of a person of size 1, in units of the drawing. Includes raised hands, signs and flags.</summary>
    private const float Height = 92, Left = 30, Right = 54;

    /// <summary>
    /// Height of the feet, which <see cref="Reach"/> leaves out. Shapes that would hide only feet are drawn behind the people, which saves
    /// a picture in front of them.
    /// </summary>
    private const float Foot = 8;

    /// <summary>Bounding box of the area that the people in this row can cover, in stored pixels.</summary>
    public SKRectI Reach
    {
        get
        {
            var last = First.X + Step * (Count - 1);
            return new SKRectI(
                (int)((MathF.Min(First.X, last) - Left * Size) * Shape.Scale), (int)((First.Y - Height * Size) * Shape.Scale),
                (int)((MathF.Max(First.X, last) + Right * Size) * Shape.Scale), (int)((First.Y - Foot * Size) * Shape.Scale));
        }
    }

    public static Seats Read(float[] numbers, Matrix3x2 place)
    {
        var scale = MathF.Abs(place.M22);
        var first = Vector2.Transform(new Vector2(numbers[0], numbers[1]), place);
        return new Seats(first, (int)numbers[2], numbers[3] * place.M11, numbers[4] * scale, numbers[5]);
    }
}
