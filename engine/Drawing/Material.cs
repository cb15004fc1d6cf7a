namespace Engine;

/// <summary>Effects that a shader can apply to a sprite.</summary>
public enum SpriteEffect
{
    None,
    Fire,
    Lightning,
    Frozen,
    Metal,
    Mystic,
    Liquid,
    Posterize,
    Distortion,
    Golden,

    /// <summary>Shows the picture in greyscale, for locked items.</summary>
    Grey,

    /// <summary>A band of light across the picture, at the position <see cref="Material.Progress"/>.</summary>
    Shine,

    /// <summary>
    /// Wet ground: darker, with puddles. Their pattern depends on world positions, so that it continues from one tile of a field to the
    /// next.
    /// </summary>
    Wet,

    /// <summary>Ground that is partly covered by snow.</summary>
    Snowy,

    /// <summary>
    /// Transparent in the middle, and opaque towards the corners. A black sprite with this effect darkens the corners of the picture behind
    /// it.
    /// </summary>
    Vignette,

    /// <summary>For distant landscapes: replaces magenta by the sprite's tint, then applies light and haze.</summary>
    Distant,

    /// <summary>Replaces a colour and its shades by another of the same brightness, so that text on it stays legible.</summary>
    Dyed,
}

/// <summary>An effect and its parameters. Items that share a material can be drawn in one batch.</summary>
public sealed class Material(SpriteEffect effect)
{
    /// <summary>Shows pictures in greyscale, for locked items.</summary>
    public static readonly Material Grey = new(SpriteEffect.Grey);

    public SpriteEffect Effect { get; } = effect;

    /// <summary>
    /// Strength of the effect; 1 is normal. For <see cref="SpriteEffect.Distant"/>: density of the haze, from 0 to 1. For
    /// <see cref="SpriteEffect.Snowy"/>: from 0 for no snow to 1 for ground that is covered completely.
    /// </summary>
    public float Amount { get; set; } = 1;

    /// <summary>Speed factor of an animated effect.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>For <see cref="SpriteEffect.Shine"/>: position of the band, from 0 on one side of the picture to 1 on the other.</summary>
    public float Progress { get; set; }

    /// <summary>
    /// Colour of the light for <see cref="SpriteEffect.Shine"/>, <see cref="SpriteEffect.Wet"/> and <see cref="SpriteEffect.Snowy"/>. For
    /// <see cref="SpriteEffect.Distant"/>: colour of the haze. For <see cref="SpriteEffect.Dyed"/>: the new colour.
    /// </summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>
    /// For <see cref="SpriteEffect.Distant"/>: the light that falls on the picture. For <see cref="SpriteEffect.Dyed"/>: the colour to
    /// replace.
    /// </summary>
    public Color Light { get; set; } = Color.White;

    /// <summary>Space that the effect needs around the picture, as a share of its size; 0 for effects that only change colours.</summary>
    public float Margin => Effect switch
    {
        SpriteEffect.Fire => 0.5f,
        SpriteEffect.Lightning => 0.2f,
        SpriteEffect.Frozen or SpriteEffect.Mystic or SpriteEffect.Liquid or SpriteEffect.Distortion => 0.1f,
        _ => 0,
    };
}
