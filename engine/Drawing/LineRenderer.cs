using System.Numerics;

namespace Engine;

/// <summary>Draws a line through points in the world. Its width and colour can change along the line.</summary>
public sealed class LineRenderer : Renderer, ITinted
{
    private readonly Ribbon ribbon = new();
    private readonly List<Vector3> points = [];

    /// <summary>Width in world units at each position along the line. Position 0 is its start, 1 its end.</summary>
    public Curve Width { get => ribbon.Width; set => ribbon.Width = value; }
    public Gradient Colors { get => ribbon.Colors; set => ribbon.Colors = value; }

    /// <summary>Tint of the whole line, which is multiplied with <see cref="Colors"/>.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>Number of dashes; 0 for a solid line.</summary>
    public int Dashes { get => ribbon.Dashes; set => ribbon.Dashes = value; }

    /// <summary>
    /// A sprite that is repeated along the path instead of a line; null to draw a line. <see cref="Width"/> scales the sprite: 1 is its
    /// natural size.
    /// </summary>
    public Sprite? Dot { get; set; }

    /// <summary>World units from one dot to the next.</summary>
    public float DotGap { get; set; } = 1;
    /// <summary>World units from the start of the path to the first dot.</summary>
    public float FirstDot { get; set; }

    /// <summary>Number of points. Increasing it adds points at the origin.</summary>
    public int PointCount
    {
        get => points.Count;
        set
        {
            while (points.Count > value) points.RemoveAt(points.Count - 1);
            while (points.Count < value) points.Add(Vector3.Zero);
        }
    }

    public Vector3 this[int index]
    {
        get => points[index];
        set => points[index] = value;
    }

    public override void Draw(DrawList list, Camera camera)
    {
        ribbon.Begin();
        foreach (var point in points) ribbon.Add(point);
        if (Dot is null) ribbon.Draw(list, DrawOrder, Color, Material);
        else ribbon.DrawDots(list, DrawOrder, Dot, DotGap, FirstDot, Color, Material);
    }
}
