using System.Numerics;

namespace Engine;

/// <summary>An axis-aligned rectangle: its corner with the smallest coordinates, and its size.</summary>
public record struct Rect(float X, float Y, float Width, float Height)
{
    public readonly float Right => X + Width;
    public readonly float Top => Y + Height;
    public readonly Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public readonly Vector2 Size => new(Width, Height);

    public readonly bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;

    public readonly bool Overlaps(Rect other) => X < other.Right && other.X < Right && Y < other.Top && other.Y < Top;

    /// <summary>The intersection; without width or height if the rectangles do not meet.</summary>
    public readonly Rect Overlap(Rect other)
    {
        var x = Math.Max(X, other.X);
        var y = Math.Max(Y, other.Y);
        return new Rect(x, y, Math.Max(0, Math.Min(Right, other.Right) - x), Math.Max(0, Math.Min(Top, other.Top) - y));
    }

    /// <summary>Converts this rectangle from shares of another to that one's units: 0, 0, 1, 1 is all of it.</summary>
    public readonly Rect MapInto(Rect whole) =>
        new(whole.X + X * whole.Width, whole.Y + Y * whole.Height, Width * whole.Width, Height * whole.Height);
}
