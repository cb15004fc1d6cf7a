using System.Globalization;
using System.Numerics;
using System.Xml.Linq;

namespace Pipeline;

/// <summary>A named group of an SVG drawing, as a document cropped to the group's box. Marks are named points on it.</summary>
public sealed record Picture(string Name, XElement Svg, Vector2 Size, Vector2 Pivot, Vector4 Cut, Dictionary<string, Vector2> Marks)
{
    private static readonly XNamespace Namespace = "http://www.w3.org/2000/svg";
    private static readonly XName Group = Namespace + "g", Definitions = Namespace + "defs";
    private static readonly XName Circle = Namespace + "circle", Rectangle = Namespace + "rect";

    /// <summary>Reads all pictures of a drawing. Groups named "…-ground" are left out: they only help artists as a background.</summary>
    /// <param name="usualSize">Size of pictures that define none; null if a picture without a size is a mistake.</param>
    public static IEnumerable<Picture> Read(string file, Vector2? usualSize)
    {
        var root = XDocument.Load(file).Root!;
        var definitions = root.Elements(Definitions).ToList();
        foreach (var group in root.Elements(Group).Where(group => !NameOf(group).EndsWith("-ground")))
        {
            var whole = FromGroup(group, definitions, usualSize);
            yield return whole;
            foreach (var part in group.Descendants(Group).Where(part => NameOf(part) != ""))
                yield return FromPart(part, whole, definitions);
        }
    }

    private static Picture FromGroup(XElement group, IEnumerable<XElement> definitions, Vector2? usualSize)
    {
        var name = NameOf(group);
        var corner = Vector2.Zero;
        var size = ReadNumbers(group, "data-size") is [var width, var height] ? new Vector2(width, height) : usualSize;
        if (group.Elements(Rectangle).FirstOrDefault(mark => NameOf(mark) == name + ".frame") is { } frame)
        {
            corner = new Vector2(Number(frame, "x"), Number(frame, "y"));
            size = new Vector2(Number(frame, "width"), Number(frame, "height"));
        }
        if (size is not { } box) throw new InvalidDataException($"The picture '{name}' has neither a frame nor a data-size.");

        var marks = group.Elements(Circle).Where(mark => NameOf(mark).StartsWith(name + '.')).ToDictionary(
            mark => NameOf(mark)[(name.Length + 1)..],
            mark => new Vector2(Number(mark, "cx"), Number(mark, "cy")) - corner);
        var pivot = ReadNumbers(group, "data-pivot") is [var x, var y] ? new Vector2(x, y) : box / 2;
        if (marks.Remove("joint", out var joint)) pivot = joint;

        return new Picture(name, Document(WithoutPlace(group), definitions, corner, box), box, pivot, ReadCut(group), marks);
    }

    /// <summary>
    /// Makes a picture of a named group inside another picture. If the group has no size of its own, the new picture is as large as the
    /// whole one.
    /// </summary>
    private static Picture FromPart(XElement part, Picture whole, IEnumerable<XElement> definitions)
    {
        if (part.Attribute("data-size") != null) return FromGroup(part, definitions, null);

        var drawn = WithoutPlaceUpTo(part);
        return whole with { Name = NameOf(part), Svg = Document(drawn, definitions, Vector2.Zero, whole.Size) };
    }

    private static XElement WithoutPlace(XElement group)
    {
        var copy = new XElement(group);
        copy.SetAttributeValue("transform", null);
        return copy;
    }

    /// <summary>Copies a part with the groups around it, as these may move or scale it.</summary>
    private static XElement WithoutPlaceUpTo(XElement part)
    {
        var drawn = new XElement(part);
        for (var parent = part.Parent!; parent.Parent!.Parent != null; parent = parent.Parent)
            drawn = new XElement(parent.Name, parent.Attributes(), drawn);
        return drawn;
    }

    private static XElement Document(XElement drawn, IEnumerable<XElement> definitions, Vector2 corner, Vector2 size) =>
        new(Namespace + "svg",
            new XAttribute("width", size.X), new XAttribute("height", size.Y),
            new XAttribute("viewBox", FormattableString.Invariant($"{corner.X} {corner.Y} {size.X} {size.Y}")),
            definitions, drawn);

    private static Vector4 ReadCut(XElement group) =>
        ReadNumbers(group, "data-cut") is [var left, var top, var right, var bottom] ? new Vector4(left, top, right, bottom) : Vector4.Zero;

    private static float[] ReadNumbers(XElement element, string attribute) =>
        ((string?)element.Attribute(attribute) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Parse).ToArray();

    private static string NameOf(XElement element) => (string?)element.Attribute("id") ?? "";
    private static float Number(XElement element, string attribute) => Parse((string?)element.Attribute(attribute) ?? "0");
    private static float Parse(string number) => float.Parse(number, CultureInfo.InvariantCulture);
}
