using System.Numerics;
using System.Text.Json;

namespace Engine;

/// <summary>Reads the particle effects of content/art/effects, where NOTES.md explains the format.</summary>
internal sealed class ParticleEffectReader
{
    /// <summary>Placeholder in the file for pictures that the game chooses at run time.</summary>
    private const string GivenPicture = "emote";

    private readonly Dictionary<string, Curve> curves = [];

    public static Dictionary<string, ParticleEffect> Read(string json)
    {
        using var file = JsonDocument.Parse(json);
        var reader = new ParticleEffectReader();
        foreach (var curve in file.RootElement.GetProperty("curves").EnumerateObject())
            reader.curves.Add(curve.Name, ReadCurve(curve.Value));

        var effects = new Dictionary<string, ParticleEffect>();
        foreach (var effect in file.RootElement.GetProperty("effects").EnumerateObject())
        {
            try { effects.Add(effect.Name, reader.ReadEffect(effect.Name, effect.Value)); }
            catch (Exception fault) when (fault is FormatException or InvalidOperationException or KeyNotFoundException)
            {
                throw new FormatException($"The effect \"{effect.Name}\": {fault.Message}", fault);
            }
        }
        return effects;
    }

    private ParticleEffect ReadEffect(string name, JsonElement effect) => new()
    {
        Name = name,
        Loops = effect.TryGetProperty("loop", out var loop) && loop.GetBoolean(),
        Layers = [.. effect.GetProperty("layers").EnumerateArray().Select(ReadLayer)],
    };

    private ParticleLayer ReadLayer(JsonElement layer)
    {
        var pictures = layer.GetProperty("pictures").EnumerateArray().Select(name => name.GetString()!).Where(name => name != GivenPicture)
            .Select(name => Resources.Sprite("Effects", name)).OfType<Sprite>().ToArray();
        var known = new HashSet<string> { "name", "pictures" };
        var tint = Find("tint");
        var read = new ParticleLayer
        {
            Name = layer.GetProperty("name").GetString()!,
            Pictures = pictures,
            Frames = Find("play")?.GetString() == "life"
                ? Numbers("frames") ?? [.. pictures.Select((_, i) => (float)i / pictures.Length)]
                : null,
            Bursts = [.. List("bursts").Select(burst => (burst[0].GetSingle(), burst[1].GetInt32()))],
            Rate = Number("rate"),
            Delay = Number("delay"),
            Duration = Find("for")?.GetSingle() ?? float.PositiveInfinity,
            StartCenter = Point("at"),
            StartHalfSize = Point("from"),
            Endless = Flag("endless"),
            StartDirection = Number("aim"),
            FanAngle = Number("spread"),
            Speed = Range("speed", 0),
            IsEven = Flag("even"),
            IsMirroredRandomly = Flag("sides"),
            Drag = Number("drag"),
            Gravity = Number("gravity"),
            Bounce = Find("bounce")?.GetSingle(),
            Sway = Point("sway"),
            StaysBehind = Flag("stay"),
            InheritedVelocity = Number("pull"),
            Life = Range("life", 1),
            Size = Range("size", 1),
            SizeOverLife = CurveOf("grow"),
            OpacityOverLife = CurveOf("fade"),
            StartAngleRange = Number("turn"),
            SpinSpeed = Number("spin"),
            FlipSpeed = Find("flip")?.GetSingle(),
            DrawnDirection = Find("align")?.GetSingle(),
            Colors = tint is { } colors && !IsGradient(colors) ? ReadColors(colors) : [Color.White],
            ColorKey = tint is { ValueKind: JsonValueKind.String } word && !IsColor(word.GetString()!) ? word.GetString() : null,
            ColorOverLife = tint is { } run && IsGradient(run) ? ReadGradient(run) : null,
            Order = (int)Number("order", 1),
        };
        foreach (var key in layer.EnumerateObject().Where(key => !known.Contains(key.Name)))
            throw new FormatException($"The layer \"{read.Name}\" has no setting \"{key.Name}\".");
        return read;

        JsonElement? Find(string key)
        {
            known.Add(key);
            return layer.TryGetProperty(key, out var value) ? value : null;
        }

        float Number(string key, float usual = 0) => Find(key)?.GetSingle() ?? usual;
        bool Flag(string key) => Find(key)?.GetBoolean() ?? false;
        IEnumerable<JsonElement> List(string key) => Find(key)?.EnumerateArray() ?? Enumerable.Empty<JsonElement>();
        float[]? Numbers(string key) => Find(key) is { } list ? [.. list.EnumerateArray().Select(number => number.GetSingle())] : null;
        Vector2 Point(string key) => Numbers(key) is [var x, var y] ? new Vector2(x, y) : default;
        RandomRange Range(string key, float usual) => Find(key) is not { } value ? usual
            : value.ValueKind == JsonValueKind.Array ? new RandomRange(value[0].GetSingle(), value[1].GetSingle())
            : value.GetSingle();
        Curve CurveOf(string key) => Find(key)?.GetString() is { } name ? curves[name] : curves["steady"];
    }

    private static Curve ReadCurve(JsonElement points) =>
        Curve.Straight([.. points.EnumerateArray().Select(point => (point[0].GetSingle(), point[1].GetSingle()))]);

    private static bool IsGradient(JsonElement tint) => tint.ValueKind == JsonValueKind.Array && tint[0].ValueKind == JsonValueKind.Array;

    private static Gradient ReadGradient(JsonElement points) =>
        new([.. points.EnumerateArray().Select(point => (point[0].GetSingle(), Color.Html(point[1].GetString()!)))]);

    /// <summary>Reads one or several colours. A name stands for colours that the game sets, and is read as white.</summary>
    private static Color[] ReadColors(JsonElement tint) =>
        tint.ValueKind == JsonValueKind.Array ? [.. tint.EnumerateArray().Select(ReadColor)] : [ReadColor(tint)];

    private static Color ReadColor(JsonElement color) => IsColor(color.GetString()!) ? Color.Html(color.GetString()!) : Color.White;

    private static bool IsColor(string written) => written.StartsWith('#');
}
