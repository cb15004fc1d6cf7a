using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;
using SkiaSharp;

namespace Pipeline;

/// <summary>
/// Converts the drawing of a stadium to files that the game loads: an atlas of its pieces, and a list of their positions.
/// </summary>
public sealed class StadiumConverter(string name, string drawing, string targetFolder)
{
    public const string StageFile = "stage.json", AtlasFile = "stage.atlas";

    private const float WorldUnit = 68.1f;
    private const int LargestPage = 2048;

    /// <summary>Point of the stadium's drawing that lies in the middle of the field, where players stand.</summary>
    private static readonly Vector2 Standpoint = new(0, 576);

    /// <summary>
    /// Size in pixels of the pieces into which pictures are cut. Empty pieces aren't stored, and the others fill a page without a gap.
    /// </summary>
    private const int PieceWidth = 256 - 2 * StoredPicture.Gutter, PieceHeight = 128 - 2 * StoredPicture.Gutter;

    private readonly StadiumSvg stadium = StadiumSvg.Read(drawing);
    private readonly List<StoredPicture> stored = [];
    private readonly Dictionary<string, Layout> laidOut = [];

    /// <summary>Converted parts of a stadium.</summary>
    /// <param name="Things">The parts from back to front, as the game reads them.</param>
    /// <param name="Area">The area that they cover, in pixels of the stored pictures.</param>
    /// <param name="OpaqueRows">First and last Y of the rows without gaps, in units of the drawing; empty if there are none.</param>
    private sealed record Layout(JsonArray Things, SKRectI Area, float[] OpaqueRows);

    public void Build()
    {
        var planes = new JsonArray();
        foreach (var plane in stadium.Planes.Where(plane => plane.Share > 0))
        {
            var layout = LayOut(plane.Things, Standpoint);
            planes.Add(new JsonObject
            {
                ["Name"] = plane.Name, ["Share"] = plane.Share, ["OpaqueRows"] = ListOf(layout.OpaqueRows), ["Things"] = layout.Things,
            });
        }
        var list = new JsonObject
        {
            ["Light"] = stadium.Colors.Light, ["Haze"] = stadium.Colors.Haze, ["Sky"] = stadium.Colors.Sky, ["Turf"] = stadium.Colors.Turf,
            ["Planes"] = planes,
            ["Ground"] = LayOut([.. Flat(plane => plane.Name != "weather")], Standpoint).Things,
            ["Weather"] = LayOut([.. Flat(plane => plane.Name == "weather")], Standpoint).Things,
        };

        var atlas = new Atlas();
        new AtlasPages(name, LargestPage, targetFolder, fullSizeOnly: true).Add(atlas, stored);
        atlas.Save(Path.Combine(targetFolder, AtlasFile));
        File.WriteAllText(Path.Combine(targetFolder, StageFile), list.ToJsonString());

        IEnumerable<StadiumObject> Flat(Func<StadiumPlane, bool> wanted) =>
            stadium.Planes.Where(plane => plane.Share == 0 && wanted(plane)).SelectMany(plane => plane.Things);
    }

    /// <summary>Converts parts of a stadium to the list that the game reads, and stores their pictures.</summary>
    /// <param name="pivot">Point of the drawing that lies at the parts' position in the game.</param>
    private Layout LayOut(IReadOnlyList<StadiumObject> things, Vector2 pivot)
    {
        var shapes = things.OfType<Drawn>().ToDictionary(StadiumObject (drawn) => drawn, drawn => new Shape(drawn.Shape, stadium));
        // Things that look the same, such as flags, are drawn once.
        var key = shapes.Count == things.Count ? string.Concat(shapes.Values.Select(shape => shape.Text)) : null;
        if (key != null && laidOut.TryGetValue(key, out var same)) return same with { Things = (JsonArray)same.Things.DeepClone() };

        var area = Union(shapes.Values.Select(shape => shape.Area));
        var merger = new LayerMerger(area);
        var movingThings = new List<(int Height, JsonObject Thing)>();
        foreach (var thing in things)
            switch (thing)
            {
                case Drawn when shapes[thing].Area.IsEmpty:
                    break;
                case Drawn { IsVeil: true }:
                    merger.AddVeil(shapes[thing].Draw());
                    break;
                case Drawn:
                    merger.Add(shapes[thing].Draw());
                    break;
                case Seats seats:
                    movingThings.Add((merger.Reserve(seats.Reach), Describe(seats)));
                    area = Union([area, seats.Reach]);
                    break;
                case Moving moving:
                    var inner = LayOut(moving.Things, Vector2.Zero);
                    var reach = moving.ReachOf(inner.Area);
                    movingThings.Add((merger.Reserve(reach), Describe(moving, inner.Things)));
                    area = Union([area, reach]);
                    break;
            }
        foreach (var shape in shapes.Values) shape.Dispose();

        var still = merger.Pictures.SelectMany(layer => Cut(layer.Picture, pivot).Select(thing => (layer.Height, Thing: thing)));
        var ordered = still.Concat(movingThings).OrderBy(thing => thing.Height).Select(thing => thing.Thing);
        var laid = new Layout(new JsonArray([.. ordered]), area, OpaqueRowsOf(merger));
        if (key != null) laidOut.Add(key, laid);
        return laid;
    }

    /// <summary>
    /// Returns the first and last Y of the rows in which still pictures are opaque. Leaves out rows that smooth scaling mixes with their
    /// neighbours.
    /// </summary>
    private static float[] OpaqueRowsOf(LayerMerger merger)
    {
        const int mixedRows = 2;
        // The lowest picture is enough, as it also contains all opaque pixels of the higher ones.
        var (top, bottom) = merger.Pictures.Select(layer => layer.Picture.FindOpaqueRows()).FirstOrDefault();
        return bottom - top > 2 * mixedRows ? [Rounded((top + mixedRows) / Shape.Scale), Rounded((bottom - mixedRows) / Shape.Scale)] : [];
    }

    private static SKRectI Union(IEnumerable<SKRectI> areas) =>
        areas.Where(area => !area.IsEmpty).Aggregate(SKRectI.Empty, (all, area) => all.IsEmpty ? area : SKRectI.Union(all, area));

    // --- Things that stand still ---

    private IEnumerable<JsonObject> Cut(DyedPicture picture, Vector2 pivot)
    {
        yield return new JsonObject { ["Pictures"] = Cut(picture.Undyed(), picture.Area, pivot) };
        if (picture.IsDyed) yield return new JsonObject { ["Pictures"] = Cut(picture.Dyed(), picture.Area, pivot), ["Dyed"] = true };
    }

    /// <summary>
    /// Stores the pieces of a picture and returns their names. No piece crosses the middle of the field, as each half has its own team's
    /// colour.
    /// </summary>
    private JsonArray Cut(Bitmap picture, SKRectI area, Vector2 pivot)
    {
        var names = new JsonArray();
        var size = new Vector2(area.Width, area.Height) / Shape.Scale;
        var corner = new Vector2(area.Left, area.Top) / Shape.Scale;
        for (var top = 0; top < area.Height; top += PieceHeight)
            for (var left = -Beyond(area.Left, PieceWidth); left < area.Width; left += PieceWidth)
            {
                var cell = new SKRectI(left, top, left + PieceWidth, top + PieceHeight);
                if (picture.CutOut(cell, StoredPicture.Gutter) is not var (pixels, ink)) continue;
                var piece = new Picture($"{stored.Count + 1}", null!, size, pivot - corner, Vector4.Zero, []);
                var visible = new Rect(ink.Left / Shape.Scale, ink.Top / Shape.Scale, ink.Width / Shape.Scale, ink.Height / Shape.Scale);
                stored.Add(new StoredPicture(name, piece, pixels.Squeeze(StoredPicture.Gutter), visible, WorldUnit));
                names.Add(piece.Name);
            }
        return names;

        static int Beyond(int value, int step) => (value % step + step) % step;
    }

    // --- The crowd and things that move ---

    private static JsonObject Describe(Seats seats) => new()
    {
        ["Seats"] = new JsonObject
        {
            ["X"] = Rounded(seats.First.X), ["Y"] = Rounded(seats.First.Y), ["Count"] = seats.Count,
            ["Step"] = Rounded(seats.Step), ["Size"] = Rounded(seats.Size), ["Haze"] = Rounded(seats.Haze),
        },
    };

    private static JsonObject Describe(Moving moving, JsonArray things)
    {
        var words = moving.Move.Split(' ');
        var (place, across) = (moving.Place, new Vector2(moving.Place.M11, moving.Place.M12));
        return new JsonObject
        {
            ["Move"] = words[0], ["Numbers"] = ListOf(words[1..].Select(word => float.Parse(word, CultureInfo.InvariantCulture))),
            ["X"] = Rounded(place.M31), ["Y"] = Rounded(place.M32), ["Turn"] = Rounded(MathF.Atan2(across.Y, across.X) * 180 / MathF.PI),
            ["Width"] = Rounded(across.Length()), ["Height"] = Rounded(place.GetDeterminant() / across.Length()), ["Things"] = things,
        };
    }

    private static JsonArray ListOf(IEnumerable<float> numbers) => new([.. numbers.Select(number => JsonValue.Create(number))]);

    private static float Rounded(float value) => MathF.Round(value, 3);
}
