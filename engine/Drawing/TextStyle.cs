using System.Numerics;

namespace Engine;

/// <summary>
/// Weight, slant, outline and underlay of letters. Lengths are in capital heights, so that a style looks the same at every size.
/// </summary>
public sealed record TextStyle
{
    public static readonly TextStyle Plain = new();

    /// <summary>Makes the letters bolder, or thinner if below 0.</summary>
    public float Weight { get; init; }

    /// <summary>Angle in degrees by which letters lean to the right.</summary>
    public float Slant { get; init; }

    /// <summary>Width of the outline; 0 for none.</summary>
    public float Outline { get; init; }
    public Color OutlineColor { get; init; } = Color.Black;

    /// <summary>Colour of a copy of the letters that is drawn behind them, as a shadow or a thick outline. Transparent for none.</summary>
    public Color UnderlayColor { get; init; } = Color.Clear;
    public Vector2 UnderlayOffset { get; init; }

    /// <summary>Width over which the edge of the underlay fades; 0 for a sharp edge.</summary>
    public float UnderlaySoftness { get; init; }
}

/// <summary>A letter of a text layout.</summary>
/// <param name="Pen">The point on the baseline at which the letter starts, in the local space of the text.</param>
/// <param name="Size">Height of capitals, in the local space of the text.</param>
/// <param name="Box">The area of the letter relative to Pen.</param>
/// <param name="Source">The letter's area on the font's texture, in pixels from the upper left.</param>
public readonly record struct Glyph(Vector2 Pen, float Size, Rect Box, Rect Source, Color Color);
