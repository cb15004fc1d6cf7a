namespace FumbleStar;

/// <summary>The ground's colour, and what the weather makes of it. Every picture that lies there shows it, and all that flies up.</summary>
public static class FieldSurface
{
    /// <summary>A little snow covers much.</summary>
    private const float CoverOfSnow = 9;

    /// <summary>Turf has a shaded side, and dust is paler than the ground.</summary>
    private const float Shade = 0.2f, Paleness = 0.78f;

    private static readonly Material wet = new(SpriteEffect.Wet), white = new(SpriteEffect.Snowy);

    // The colours of what comes from the ground. Particle systems hold these lists and see them change.
    private static readonly Color[] turf = new Color[2], dust = new Color[1];

    static FieldSurface() => Color = Color.Html("#35b552");

    /// <summary>As it is when it is dry.</summary>
    public static Color Color { get; set => MixColors(field = value); }

    /// <summary>The light of the hour, in which water and snow shine.</summary>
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

    /// <summary>Lets an effect throw up this ground, now and when it changes.</summary>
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
