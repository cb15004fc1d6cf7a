namespace FumbleStar;

/// <summary>
/// Colour of the ground, with rain and snow on it. Used by all pictures on the ground, and by particles that fly up from it.
/// </summary>
public static class FieldSurface
{
    /// <summary>Factor from the height of the snow to how much it covers.</summary>
    private const float CoverOfSnow = 9;

    /// <summary>How much darker the shaded side of turf is, and how much paler dust is than the ground.</summary>
    private const float Shade = 0.2f, Paleness = 0.78f;

    private static readonly Material wet = new(SpriteEffect.Wet), white = new(SpriteEffect.Snowy);

    // Colours of particles from the ground. Particle systems keep these arrays, so they follow each change.
    private static readonly Color[] turf = new Color[2], dust = new Color[1];

    static FieldSurface() => Color = Color.Html("#35b552");

    /// <summary>Colour of the dry ground.</summary>
    public static Color Color { get; set => MixColors(field = value); }

    /// <summary>Light of the time of day, reflected by water and snow.</summary>
    public static Color Light { set => wet.Color = white.Color = value; }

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
            MixColors(Color);
        }
    }

    public static Material? Look => Snow > 0 ? white : Wetness > 0 ? wet : null;

    /// <summary>Gives an effect the colours of the ground, which then follow each change.</summary>
    public static void Tint(ParticleSystem effect)
    {
        effect.Dye("surface", turf);
        effect.Dye("dust", dust);
    }

    private static void MixColors(Color ground)
    {
        turf[0] = Snow > 0 ? Color.Lerp(ground, Color.White, white.Amount) : ground;
        turf[1] = Color.Lerp(turf[0], Color.Black, Shade);
        dust[0] = Color.Lerp(turf[0], Color.White, Paleness);
    }
}
