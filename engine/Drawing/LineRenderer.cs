using System.Numerics;

namespace Engine;

/// <summary>A line through world points. Its width and colour can change along the way.</summary>
public sealed class LineRenderer : Renderer, ITinted
{
    private readonly Ribbon ribbon = new();
    private readonly List<Vector3> points = [];

    /// <summary>Width in world units, over the position along the line from 0 to 1.</summary>
    public Curve Width { get => ribbon.Width; set => ribbon.Width = value; }
    public Gradient Colors { get => ribbon.Colors; set => ribbon.Colors = value; }

    /// <summary>Multiplied with <see cref="Colors"/>.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>How many dashes the line is cut into; 0 leaves it whole.</summary>
    public int Dashes { get => ribbon.Dashes; set => ribbon.Dashes = value; }

    /// <summary>
    /// A sprite that is repeated along the way instead of the line. <see cref="Width"/> scales it: 1 is its natural size.
    /// </summary>
    public Sprite? Dot { get; set; }

    /// <summary>World units from one dot to the next, and from the beginning to the first one.</summary>
    public float DotGap { get; set; } = 1;
    public float FirstDot { get; set; }

    /// <summary>New points lie at the origin.</summary>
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
