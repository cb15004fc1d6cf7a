using System.Numerics;

namespace Engine;

/// <summary>
/// Weight, slant, outline and underlay of letters. Lengths are shares of the capital height, so that a style looks the same at every size.
/// </summary>
public sealed record TextStyle
{
    public static readonly TextStyle Plain = new();

    /// <summary>Makes the strokes bolder, or thinner below 0.</summary>
    public float Weight { get; init; }

    /// <summary>Degrees by which upright strokes lean to the right.</summary>
    public float Slant { get; init; }

    /// <summary>How far the outline reaches beyond the strokes; 0 for none.</summary>
    public float Outline { get; init; }
    public Color OutlineColor { get; init; } = Color.Black;

    /// <summary>A copy of the letters that is drawn below them, as a shadow or a thick rim.</summary>
    public Color UnderlayColor { get; init; } = Color.Clear;
    public Vector2 UnderlayOffset { get; init; }

    /// <summary>How wide the underlay's edge fades; 0 for a sharp one.</summary>
    public float UnderlaySoftness { get; init; }
}

/// <summary>A letter at its place in the layout.</summary>
/// <param name="Pen">The point on the baseline where the letter begins, in the text's space.</param>
/// <param name="Size">The height of its capitals.</param>
/// <param name="Box">What the letter covers, relative to its pen.</param>
/// <param name="Source">Its cut-out on the font's texture, in pixels from the upper left.</param>
public readonly record struct Glyph(Vector2 Pen, float Size, Rect Box, Rect Source, Color Color);
