using System.Numerics;

namespace Engine;

/// <summary>
/// A named picture on a texture, with its size and pivot. Its lengths are in drawing units: those of the SVG file from which it was made,
/// or pixels if it was created from a texture.
/// </summary>
public sealed class Sprite
{
    internal static readonly Dictionary<string, Vector2> NoMarks = []; // must be initialised before White, which uses it

    /// <summary>A white square of one world unit.</summary>
    public static readonly Sprite White = From(Texture.White, unitsPerWorldUnit: 1);

    /// <summary>Creates a sprite from a whole texture, with the pivot at its centre.</summary>
    public static Sprite From(Texture texture, float unitsPerWorldUnit = 100)
    {
        var whole = new Rect(0, 0, texture.Width, texture.Height);
        return new Sprite
        {
            Name = texture.Name, Texture = texture, Source = whole, Size = whole.Size, TrimmedRect = whole, Pivot = whole.Center,
            UnitsPerWorldUnit = unitsPerWorldUnit,
        };
    }

    public required string Name { get; init; }
    public required Texture Texture { get; init; }

    /// <summary>The sprite's area on the texture, in pixels from the upper left corner.</summary>
    public required Rect Source { get; init; }

    /// <summary>Size of the whole picture in drawing units, including transparent edges.</summary>
    public required Vector2 Size { get; init; }

    /// <summary>The part of the picture that is left without its transparent edges, in drawing units from the upper left corner.</summary>
    public required Rect TrimmedRect { get; init; }

    /// <summary>
    /// The part of the picture that is left without its transparent edges, in shares of the whole picture from its lower left corner.
    /// </summary>
    internal Rect TrimmedShare =>
        new(TrimmedRect.X / Size.X, 1 - TrimmedRect.Top / Size.Y, TrimmedRect.Width / Size.X, TrimmedRect.Height / Size.Y);

    /// <summary>
    /// The point that is at the object's position, and about which the picture rotates. In drawing units from the upper left corner.
    /// </summary>
    public required Vector2 Pivot { get; init; }

    /// <summary>The pivot as a share of the picture's size, from its lower left corner, as in <see cref="RectTransform.Pivot"/>.</summary>
    public Vector2 PivotShare => new(Pivot.X / Size.X, 1 - Pivot.Y / Size.Y);

    /// <summary>
    /// Borders of a nine-slice sprite: distances from the left, top, right and bottom edge, in drawing units. Zero for any other sprite.
    /// </summary>
    public Vector4 SliceBorders { get; init; }

    /// <summary>Number of drawing units in a world unit.</summary>
    public float UnitsPerWorldUnit { get; init; } = 100;

    /// <summary>Named points of the drawing, such as the joint of the next bone, in drawing units from the upper left corner.</summary>
    public IReadOnlyDictionary<string, Vector2> Marks { get; init; } = NoMarks;

    public override string ToString() => Name;
}
