using System.Text.Json;

namespace Engine;

/// <summary>Reads animation clips from JSON. content/animations/NOTES.md describes the format.</summary>
internal static class ClipReader
{
    public static AnimationClip Read(JsonElement clip)
    {
        var name = clip.GetProperty("name").GetString()!;
        var length = clip.GetProperty("length").GetSingle();
        float? loopFrom = clip.TryGetProperty("loop", out var loop) ? loop.GetSingle() : null;
        if (length <= (loopFrom ?? 0)) throw new JsonException($"The clip '{name}' has no duration.");

        var numbers = new List<NumberTrack>();
        var pictures = new List<PictureTrack>();
        if (clip.TryGetProperty("hands", out var hands))
        {
            pictures.Add(new PictureTrack("handR", ReadSteps(hands, 1)));
            pictures.Add(new PictureTrack("handL", ReadSteps(hands, 2)));
        }
        if (clip.TryGetProperty("tracks", out var tracks))
            foreach (var track in tracks.EnumerateObject()) ReadTrack(track.Name, track.Value, loopFrom == 0, numbers, pictures);
        return new AnimationClip
        {
            Name = name,
            Length = length,
            LoopFrom = loopFrom,
            Speed = clip.TryGetProperty("speed", out var speed) ? speed.GetSingle() : 0,
            Events = clip.TryGetProperty("events", out var events)
                ? [.. events.EnumerateArray().Select(e => new ClipEvent(e[0].GetSingle(), e[1].GetString()!)).OrderBy(e => e.Time)]
                : [],
            Numbers = numbers,
            Pictures = pictures,
        };
    }

    private static void ReadTrack(string name, JsonElement points, bool closed, List<NumberTrack> numbers, List<PictureTrack> pictures)
    {
        if (name.EndsWith("color"))
        {
            numbers.Add(new NumberTrack(name + "R", ReadCurve(points, closed, point => Color.Html(point[1].GetString()!).R)));
            numbers.Add(new NumberTrack(name + "G", ReadCurve(points, closed, point => Color.Html(point[1].GetString()!).G)));
            numbers.Add(new NumberTrack(name + "B", ReadCurve(points, closed, point => Color.Html(point[1].GetString()!).B)));
        }
        else if (points[0][1].ValueKind == JsonValueKind.String) pictures.Add(new PictureTrack(name, ReadSteps(points, 1)));
        else
        {
            var curve = ReadCurve(points, closed);
            if (name.EndsWith("scale")) numbers.AddRange([new NumberTrack(name + "X", curve), new NumberTrack(name + "Y", curve)]);
            else numbers.Add(new NumberTrack(name, curve));
        }
    }

    /// <summary>Reads points as [second, value], or as [second, value, easing] with the easing up to the next point.</summary>
    /// <param name="closed">True for a loop, in which the end leads smoothly to the beginning.</param>
    public static Curve ReadCurve(JsonElement points, bool closed = false) => ReadCurve(points, closed, point => point[1].GetSingle());

    private static Curve ReadCurve(JsonElement points, bool closed, Func<JsonElement, float> valueOf)
    {
        var keys = Curve.SmoothKeys([.. points.EnumerateArray().Select(point => (point[0].GetSingle(), valueOf(point)))], closed);
        for (var i = 0; i < keys.Length - 1; i++)
        {
            if (points[i].GetArrayLength() < 3) continue;
            var steepness = (keys[i + 1].Value - keys[i].Value) / (keys[i + 1].Time - keys[i].Time);
            (keys[i].SlopeOut, keys[i + 1].SlopeIn) = points[i][2].GetString() switch
            {
                "line" => (steepness, steepness),
                "in" => (0, 2 * steepness),
                "out" => (2 * steepness, 0),
                "hold" => (CurveKey.Hold, 0),
                var ease => throw new JsonException($"There is no easing '{ease}'."),
            };
        }
        return new Curve(keys);
    }

    private static (float, string)[] ReadSteps(JsonElement steps, int column) =>
        [.. steps.EnumerateArray().Select(step => (step[0].GetSingle(), step[column].GetString()!))];
}
