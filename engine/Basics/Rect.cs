using System.Numerics;

namespace Engine;

/// <summary>An upright rectangle: its corner with the smallest coordinates, and its size.</summary>
public record struct Rect(float X, float Y, float Width, float Height)
{
    public readonly float Right => X + Width;
    public readonly float Top => Y + Height;
    public readonly Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public readonly Vector2 Size => new(Width, Height);

    public readonly bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;

    public readonly bool Overlaps(Rect other) => X < other.Right && other.X < Right && Y < other.Top && other.Y < Top;

    /// <summary>What lies in both; without width or height where they do not meet.</summary>
    public readonly Rect Overlap(Rect other)
    {
        var x = Math.Max(X, other.X);
        var y = Math.Max(Y, other.Y);
        return new Rect(x, y, Math.Max(0, Math.Min(Right, other.Right) - x), Math.Max(0, Math.Min(Top, other.Top) - y));
    }

    /// <summary>Reads this one in shares of another: 0, 0, 1, 1 is all of it.</summary>
    public readonly Rect Within(Rect whole) =>
        new(whole.X + X * whole.Width, whole.Y + Y * whole.Height, Width * whole.Width, Height * whole.Height);
}
