using System.Numerics;

namespace Engine;

/// <summary>Named points of a rectangle, for anchors, pivots and alignments. (0, 0) is the lower left corner.</summary>
public static class Anchors
{
    public static readonly Vector2 UpperLeft = new(0, 1);
    public static readonly Vector2 Top = new(0.5f, 1);
    public static readonly Vector2 UpperRight = new(1, 1);
    public static readonly Vector2 Left = new(0, 0.5f);
    public static readonly Vector2 Center = new(0.5f, 0.5f);
    public static readonly Vector2 Right = new(1, 0.5f);
    public static readonly Vector2 LowerLeft = new(0, 0);
    public static readonly Vector2 Bottom = new(0.5f, 0);
    public static readonly Vector2 LowerRight = new(1, 0);
}
