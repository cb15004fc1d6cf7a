namespace FumbleStar;

/// <summary>What the weather makes of the ground. Every picture that lies there shows it.</summary>
public static class FieldSurface
{
    /// <summary>A little snow covers much.</summary>
    private const float CoverOfSnow = 9;

    private static readonly Material wet = new(SpriteEffect.Wet), white = new(SpriteEffect.Snowy);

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
        }
    }

    public static Material? Look => Snow > 0 ? white : Wetness > 0 ? wet : null;
}
