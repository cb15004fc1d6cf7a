/*
 * Converts the JSON object of one layer into a ParticleLayer. Lookups of settings go through Find,
 * directly or by way of the typed helpers, and Find also records each name it is asked for. Read
 * first builds the whole layer, then compares the names in the file with the recorded ones and
 * rejects a layer that has others.
 */
using System.Numerics;
using System.Text.Json;

namespace Engine;

/// <summary>Reads one layer of a particle effect. Settings that no property of the layer is read from are reported as mistakes.</summary>
internal sealed class ParticleLayerReader(JsonElement layer, IReadOnlyDictionary<string, Curve> curves)
{
    /// <summary>Placeholder in the file for pictures that the game chooses at run time.</summary>
    private const string GivenPicture = "emote";

    /// <summary>
    /// Holds names that were asked for, whether or not the layer has them.
    /// </summary>
    private readonly HashSet<string> knownSettings = []; // filled by Find

    public ParticleLayer Read()
    {
        // The placeholder is dropped, and so is a name for which no sprite is found. The array can
        // therefore be empty; ParticleSystem then draws nothing until its own Pictures are set.
        var pictures = Require("pictures").EnumerateArray().Select(static name => name.GetString()!)
            .Where(static name => name != GivenPicture)
            .Select(static name => Resources.Sprite("Effects", name)).OfType<Sprite>().ToArray();
        var (colors, colorKey, colorOverLife) = ReadTint();
        // With "play" set to "life" and no "frames", pictures share the lifetime equally: four of
        // them start at 0, 0.25, 0.5 and 0.75. Otherwise Frames is null, and each particle keeps
        // one picture chosen at random.
        var read = new ParticleLayer
        {
            Name = Require("name").GetString()!,
            Pictures = pictures,
            Frames = Find("play")?.GetString() == "life"
                ? Numbers("frames") ?? [.. pictures.Select((_, i) => (float)i / pictures.Length)]
                : null,
            Bursts = [.. List("bursts").Select(static burst => (burst[0].GetSingle(), burst[1].GetInt32()))],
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
            Colors = colors,
            ColorKey = colorKey,
            ColorOverLife = colorOverLife,
            Order = (int)Number("order", 1),
        };
        // Must come after all settings have been read, because a setting that is looked up later
        // would be reported as unknown here.
        foreach (var setting in layer.EnumerateObject().Where(setting => !knownSettings.Contains(setting.Name)))
            throw new FormatException($"The layer \"{read.Name}\" has no setting \"{setting.Name}\".");
        return read;
    }

    // --- Colours ---

    /// <summary>
    /// Reads the setting "tint": a colour, a list of colours, a gradient of times and colours, or the name of a colour that the game sets.
    /// </summary>
    private (Color[] Colors, string? Key, Gradient? OverLife) ReadTint()
    {
        if (Find("tint") is not { } tint) return ([Color.White], null, null);
        if (tint.ValueKind == JsonValueKind.String)
        {
            var text = tint.GetString()!;
            // Text such as "#ff0000" is a fixed colour. Other text becomes the key that
            // ParticleSystem.SetColors compares with its word; until that sets colours, the
            // particles are white.
            return text.StartsWith('#') ? ([Color.Html(text)], null, null) : ([Color.White], text, null);
        }
        // The first element decides: an inner array means pairs of time and colour, anything else
        // a plain list to choose from.
        if (tint[0].ValueKind != JsonValueKind.Array) return ([.. tint.EnumerateArray().Select(ColorOf)], null, null);
        var points = tint.EnumerateArray().Select(static point => (point[0].GetSingle(), ColorOf(point[1])));
        // Draw multiplies the start colour by the gradient, so white leaves the gradient
        // unchanged.
        return ([Color.White], null, new Gradient([.. points]));
    }

    private static Color ColorOf(JsonElement color) => Color.Html(color.GetString()!);

    // --- Settings by their names in the file ---

    private JsonElement? Find(string name)
    {
        knownSettings.Add(name);
        return layer.TryGetProperty(name, out var value) ? value : null;
    }

    private JsonElement Require(string name) => Find(name) ?? throw new FormatException($"A layer needs the setting \"{name}\".");
    private float Number(string name, float usual = 0) => Find(name)?.GetSingle() ?? usual;
    private bool Flag(string name) => Find(name)?.GetBoolean() ?? false;
    private IEnumerable<JsonElement> List(string name) => Find(name)?.EnumerateArray() ?? Enumerable.Empty<JsonElement>();
    private float[]? Numbers(string name) => Find(name) is null ? null : [.. List(name).Select(static number => number.GetSingle())];
    /// <summary>
    /// Gives zero for both coordinates if the setting is absent or doesn't have exactly two
    /// numbers.
    /// </summary>
    private Vector2 Point(string name) => Numbers(name) is [var x, var y] ? new Vector2(x, y) : default;

    /// <summary>
    /// A single number, in the file or as the usual value, is converted to a range implicitly; an
    /// array gives the two ends.
    /// </summary>
    private RandomRange Range(string name, float usual) => Find(name) is not { } value ? usual
        : value.ValueKind == JsonValueKind.Array ? new RandomRange(value[0].GetSingle(), value[1].GetSingle())
        : value.GetSingle();

    /// <summary>
    /// Without the setting, the curve "steady" is used, so the file must define it among its
    /// curves.
    /// </summary>
    private Curve CurveOf(string name) => curves[Find(name)?.GetString() ?? "steady"];
}
