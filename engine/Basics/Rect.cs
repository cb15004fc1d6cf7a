using System.Numerics;

namespace Engine;

/// <summary>An axis-aligned rectangle. X and Y are its smallest coordinates.</summary>
public record struct Rect(float X, float Y, float Width, float Height)
{
    public readonly float Right => X + Width;
    public readonly float Top => Y + Height;
    public readonly Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public readonly Vector2 Size => new(Width, Height);

    public readonly bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;

    public readonly bool Overlaps(Rect other) => X < other.Right && other.X < Right && Y < other.Top && other.Y < Top;

    /// <summary>Returns the intersection. Its width or height is 0 if the rectangles don't overlap.</summary>
    public readonly Rect Overlap(Rect other)
    {
        var x = Math.Max(X, other.X);
        var y = Math.Max(Y, other.Y);
        return new Rect(x, y, Math.Max(0, Math.Min(Right, other.Right) - x), Math.Max(0, Math.Min(Top, other.Top) - y));
    }

    /// <summary>
    /// Converts a rectangle that is given in shares of another one: (0, 0, 1, 1) returns all of it, (0, 0, 0.5, 1) its left half.
    /// </summary>
    public readonly Rect MapInto(Rect whole) =>
        new(whole.X + X * whole.Width, whole.Y + Y * whole.Height, Width * whole.Width, Height * whole.Height);
}
