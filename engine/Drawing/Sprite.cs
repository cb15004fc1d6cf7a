using System.Numerics;

namespace Engine;

/// <summary>A named picture on a texture: where it lies there, how large it is, and which point of it is placed.</summary>
public sealed class Sprite
{
    internal static readonly Dictionary<string, Vector2> NoMarks = []; // before White, which uses it

    /// <summary>A plain white square, one unit of the world large.</summary>
    public static readonly Sprite White = From(Texture.White, unitsPerWorldUnit: 1);

    /// <summary>All of a texture as one sprite, turning about its middle.</summary>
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

    /// <summary>The cut-out on the texture, in pixels from the upper left corner.</summary>
    public required Rect Source { get; init; }

    /// <summary>The whole picture's size in the units of its drawing, transparent edges included.</summary>
    public required Vector2 Size { get; init; }

    /// <summary>The part of <see cref="Size"/> that <see cref="Source"/> covers, from the picture's upper left corner. Empty edges are not stored.</summary>
    public required Rect TrimmedRect { get; init; }

    /// <summary><see cref="TrimmedRect"/> in shares of the whole picture, from its lower left corner.</summary>
    internal Rect TrimmedShare => new(TrimmedRect.X / Size.X, 1 - TrimmedRect.Top / Size.Y, TrimmedRect.Width / Size.X, TrimmedRect.Height / Size.Y);

    /// <summary>The point that is put in place and about which the picture turns, in drawing units from the upper left corner.</summary>
    public required Vector2 Pivot { get; init; }

    /// <summary>
    /// Borders of a nine-slice sprite: distances from the left, top, right and bottom edge, in drawing units. Zero stretches the picture as
    /// a whole.
    /// </summary>
    public Vector4 SliceBorders { get; init; }

    /// <summary>Drawing units in one world unit.</summary>
    public float UnitsPerWorldUnit { get; init; } = 100;

    /// <summary>Further named points of the drawing, such as where the next bone hangs, in drawing units from the upper left corner.</summary>
    public IReadOnlyDictionary<string, Vector2> Marks { get; init; } = NoMarks;

    public override string ToString() => Name;
}
