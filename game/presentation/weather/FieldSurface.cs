namespace FumbleStar;

/// <summary>
/// Colour of the ground, with rain and snow on it. Used by all pictures on the ground, and by particles that fly up from it.
/// </summary>
public static class FieldSurface
{
    /// <summary>Fraction of the ground covered by snow = height of the snow * this factor, at most 1.</summary>
    private const float SnowCoverFactor = 9;

    /// <summary>
    /// TurfShade: how much darker turf is on its shaded side. DustPaleness: how much paler dust is than the ground. Both are 0 to 1.
    /// </summary>
    private const float TurfShade = 0.2f, DustPaleness = 0.78f;

    /// <summary>
    /// Share of the stadium's light that falls on players, ball and goals. With more, the night would dull the teams' colours.
    /// </summary>
    private const float LightOnPlay = 0.5f;

    private static readonly Material wetMaterial = new(SpriteEffect.Wet), snowMaterial = new(SpriteEffect.Snowy);

    // Colours of particles from the ground. Particle systems keep references to these arrays, so changes apply to them at once.
    private static readonly Color[] turfColors = new Color[2], dustColors = new Color[1];

    static FieldSurface() => Color = Color.Html("#35b552");

    /// <summary>Colour of the dry ground.</summary>
    public static Color Color { get; set => MixColors(field = value); }

    /// <summary>Light of the time of day. It is reflected by water and snow, and tints the players, the ball and the goals.</summary>
    public static Color Light
    {
        set
        {
            wetMaterial.Color = snowMaterial.Color = value;
            PlayTint = Color.Lerp(Color.White, value, LightOnPlay);
        }
    }

    /// <summary>Tint of players, ball and goals.</summary>
    public static Color PlayTint { get; private set; } = Color.White;

    /// <summary>How wet the ground is, 0 to 1.</summary>
    public static float Wetness { get; set => wetMaterial.Amount = field = value; }

    /// <summary>How high the snow lies, 0 to 1.</summary>
    public static float Snow
    {
        get;
        set
        {
            field = value;
            snowMaterial.Amount = MathF.Min(1, value * SnowCoverFactor);
            MixColors(Color);
        }
    }

    /// <summary>Material for pictures on the ground; null if the ground is dry.</summary>
    public static Material? SurfaceMaterial => Snow > 0 ? snowMaterial : Wetness > 0 ? wetMaterial : null;

    /// <summary>Gives an effect the colours of the ground. Later changes of the ground also apply to the effect.</summary>
    public static void Tint(ParticleSystem effect)
    {
        effect.SetColors("surface", turfColors);
        effect.SetColors("dust", dustColors);
    }

    private static void MixColors(Color ground)
    {
        turfColors[0] = Snow > 0 ? Color.Lerp(ground, Color.White, snowMaterial.Amount) : ground;
        turfColors[1] = Color.Lerp(turfColors[0], Color.Black, TurfShade);
        dustColors[0] = Color.Lerp(turfColors[0], Color.White, DustPaleness);
    }
}
