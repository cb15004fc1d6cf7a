namespace Orvane.UI;

/// <summary>Generates colours that go together, with one of three algorithms.</summary>
public sealed class ColorPalette
{
    public enum ColorPaletteGenerationAlgorithm
    {
        /// <summary>Random mixtures of three colours.</summary>
        RandomMix = 1,

        /// <summary>Lighter and darker shades of one colour.</summary>
        RandomOffset = 2,

        /// <summary>Random hues from three ranges.</summary>
        Harmony = 3,
    }

    public Color[] colors = [];                               // the generated palette
    public ColorPaletteGenerationAlgorithm generationAlgorithm;
    public int colorCount = 10;
    public Color mixColor1, mixColor2, mixColor3;
    public float mixGreyControl = 0.5f;                       // weakens one colour of each mixture; lower values give less grey
    public Color offsetColor;
    public float offsetOffset = 10;                           // largest change of brightness, on a scale to 255
    public float harmonyOffsetAngle1 = 15, harmonyOffsetAngle2 = 30; // degrees added to hues of the second and of the third range
    public float harmonyRangeAngle0 = 10, harmonyRangeAngle1 = 20, harmonyRangeAngle2 = 30; // widths of the ranges of hues, in degrees
    public float harmonySaturation = 100, harmonyLuminance = 100; // in percent

    public void GenerateNewPalette(SeededRandom random)
    {
        var first = 360 * random.Value;
        Func<Color>? make = generationAlgorithm switch
        {
            ColorPaletteGenerationAlgorithm.RandomMix => () => Mix(random),
            ColorPaletteGenerationAlgorithm.RandomOffset => () => Offset(random),
            ColorPaletteGenerationAlgorithm.Harmony => () => Harmonize(first, random),
            _ => null,
        };
        if (make is not null) colors = [.. Enumerable.Range(0, colorCount).Select(_ => make())];
    }

    private Color Mix(SeededRandom random)
    {
        var weaker = random.Range(0, 256) % 3;
        Span<float> weights = [random.Value, random.Value, random.Value];
        weights[weaker] *= mixGreyControl;
        var whole = Math.Max(float.Epsilon, weights[0] + weights[1] + weights[2]);
        var mixed = ((Vector4)mixColor1 * weights[0] + (Vector4)mixColor2 * weights[1] + (Vector4)mixColor3 * weights[2]) / whole;
        return new Color(mixed.X, mixed.Y, mixed.Z);
    }

    private Color Offset(SeededRandom random)
    {
        var brightness = (offsetColor.R + offsetColor.G + offsetColor.B) / 3 * 255;
        if (brightness == 0) return Color.Clear; // black can't be scaled to other shades
        var factor = (brightness + random.Range(-1f, 1f) * offsetOffset) / brightness;
        return new Color(Scale(offsetColor.R), Scale(offsetColor.G), Scale(offsetColor.B), 0);

        float Scale(float channel) => Math.Clamp(channel * factor, 0, 1);
    }

    private Color Harmonize(float first, SeededRandom random)
    {
        var angle = (harmonyRangeAngle0 + harmonyRangeAngle1 + harmonyRangeAngle2) * random.Value;
        if (angle > harmonyRangeAngle0)
            angle += angle < harmonyRangeAngle0 + harmonyRangeAngle1 ? harmonyOffsetAngle1 : harmonyOffsetAngle2;
        return Color.Black.AdjustHSV(Angles.Wrap(first + angle), harmonySaturation / 100, harmonyLuminance / 100);
    }
}
