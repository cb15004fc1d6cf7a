namespace FumbleStar;

/// <summary>The ground's colour, and what the weather makes of it. Every picture that lies there shows it, and all that flies up.</summary>
public static class FieldSurface
{
    /// <summary>The word by which effects ask for the colours of <see cref="Turf"/>.</summary>
    public const string Dye = "surface";

    /// <summary>A little snow covers much.</summary>
    private const float CoverOfSnow = 9;

    /// <summary>Turf has a shaded side.</summary>
    private const float Shade = 0.2f;

    private static readonly Material wet = new(SpriteEffect.Wet), white = new(SpriteEffect.Snowy);
    private static readonly Color[] turf = new Color[2];

    static FieldSurface() => Color = Color.Html("#35b552");

    /// <summary>As it is when it is dry.</summary>
    public static Color Color { get; set => ColorTurf(field = value); }

    /// <summary>The colours of what is torn from the ground. Whoever holds the list sees them change.</summary>
    public static IReadOnlyList<Color> Turf => turf;

    /// <summary>How much rain has fallen, 0 to 1.</summary>
    public static float Wetness { get; set => wet.Amount = field = value; }

    /// <summary>How high the snow lies, 0 to 1.</summary>
    public static float Snow
    {
        get;
        set
        {
            field = value;
            white.Amount = MathF.Min(1, value * CoverOfSnow);
            ColorTurf(Color);
        }
    }

    public static Material? Look => Snow > 0 ? white : Wetness > 0 ? wet : null;

    private static void ColorTurf(Color ground)
    {
        turf[0] = Snow > 0 ? Color.Lerp(ground, Color.White, white.Amount) : ground;
        turf[1] = Color.Lerp(turf[0], Color.Black, Shade);
    }
}
