using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Draws a band along a path, for lines and trails, with round ends and antialiased edges.</summary>
internal sealed class Ribbon
{
    private const int CapSteps = 4;

    /// <summary>A cross-section of the band. Clear is its colour with an alpha of 0.</summary>
    private record struct Section(Vector3 Middle, Vector3 Across, float HalfWidth, uint Color, uint Clear);

    private readonly List<Vector3> points = [];
    private readonly List<float> distances = [];
    private readonly List<Section> sections = [];

    /// <summary>Width in world units at each position along the path. Position 0 is its start, 1 its end.</summary>
    public Curve Width { get; set; } = Curve.Straight((0, 0.1f));
    public Gradient Colors { get; set; } = new(Color.White);

    /// <summary>Number of dashes, with gaps of the same length; 0 for a solid band.</summary>
    public int Dashes { get; set; }

    private float Length => distances[^1];

    /// <summary>
    /// Starts a new path, to which <see cref="Add"/> adds points. Points at the same position as the previous one are left out.
    /// </summary>
    public void Begin()
    {
        points.Clear();
        distances.Clear();
    }

    public void Add(Vector3 point)
    {
        var step = points.Count == 0 ? 0 : Vector3.Distance(points[^1], point);
        if (points.Count > 0 && step < 1e-4f) return;
        distances.Add(points.Count == 0 ? 0 : Length + step);
        points.Add(point);
    }

    public void Draw(DrawList list, in DrawOrder order, Color tint, Material? material)
    {
        if (points.Count < 2) return;
        var pixel = 1 / Math.Max(0.001f, list.Projection.PixelsPerUnit(Matrix4x4.CreateTranslation(points[0])));
        if (Dashes <= 0) DrawPiece(list, order, 0, Length, pixel, tint, material);
        // Dashes and gaps have the same length. The path begins and ends with a dash, so there is one gap less than dashes.
        var dash = Length / (2 * Dashes - 1);
        for (var i = 0; i < Dashes; i++) DrawPiece(list, order, 2 * i * dash, (2 * i + 1) * dash, pixel, tint, material);
    }

    /// <summary>Draws a sprite repeatedly along the path instead of a band, scaled by the width.</summary>
    public void DrawDots(DrawList list, in DrawOrder order, Sprite dot, float gap, float first, Color tint, Material? material)
    {
        if (points.Count < 2) return;
        var segment = 1;
        for (var distance = first; distance <= Length; distance += gap)
        {
            var along = AdvanceTo(distance, ref segment);
            var center = Vector3.Lerp(points[segment - 1], points[segment], along);
            var place = Matrix4x4.CreateScale(2 * HalfWidthAt(distance)) * Matrix4x4.CreateTranslation(center);
            list.Sprite(order, dot, place, Colors.Evaluate(distance / Length) * tint, material);
        }
    }

    /// <summary>Advances to the segment in which a distance along the path lies, and returns the position within it, 0 to 1.</summary>
    private float AdvanceTo(float distance, ref int segment)
    {
        while (segment < points.Count - 1 && distances[segment] < distance) segment++;
        return (distance - distances[segment - 1]) / (distances[segment] - distances[segment - 1]);
    }

    private void DrawPiece(DrawList list, in DrawOrder order, float from, float to, float pixel, Color tint, Material? material)
    {
        sections.Clear();
        var segment = 1;
        var startCap = Math.Min(HalfWidthAt(from), (to - from) / 2);
        var endCap = Math.Min(HalfWidthAt(to), (to - from) / 2);
        for (var i = 0; i < CapSteps; i++) AddCapSection(from, startCap, i);
        AddSection(from + startCap, 1);
        for (var i = 1; i < points.Count - 1; i++)
            if (distances[i] > from + startCap && distances[i] < to - endCap) AddSection(distances[i], 1);
        for (var i = CapSteps; i >= 0; i--) AddCapSection(to, -endCap, i);
        Fill(list.Quads(order, Texture.White, (sections.Count - 1) * 3, material), pixel);

        void AddCapSection(float end, float length, int step)
        {
            var angle = step * MathF.PI / 2 / CapSteps;
            AddSection(end + length * (1 - MathF.Cos(angle)), MathF.Sin(angle));
        }
        void AddSection(float distance, float roundness)
        {
            var along = AdvanceTo(distance, ref segment);
            var share = distance / Length;
            var color = Colors.Evaluate(share) * tint;
            var half = HalfWidthAt(distance) * roundness;
            // A band that is thinner than a pixel is also more transparent, because it covers only a part of each pixel.
            color.A *= Math.Min(1, 2 * half / pixel + (roundness < 1 ? 1 : 0));
            sections.Add(new Section(
                Vector3.Lerp(points[segment - 1], points[segment], along), Vector3.Lerp(AcrossAt(segment - 1), AcrossAt(segment), along),
                half, DrawVertex.Pack(color), DrawVertex.Pack(color.WithAlpha(0))));
        }
    }

    private float HalfWidthAt(float distance) => Width.Evaluate(distance / Length) / 2;

    /// <summary>Vector across the band at a point. At a bend, it is longer, so that both segments keep their width (miter joint).</summary>
    private Vector3 AcrossAt(int point)
    {
        if (point == 0) return AcrossOf(1);
        if (point == points.Count - 1) return AcrossOf(point);
        var aside = AcrossOf(point);
        var fold = aside + AcrossOf(point + 1);
        return fold / Math.Max(0.5f, Vector3.Dot(fold, aside));
    }

    /// <summary>Unit vector across a segment, which is given by the index of its end.</summary>
    private Vector3 AcrossOf(int segment)
    {
        var along = points[segment] - points[segment - 1];
        var aside = new Vector3(-along.Y, along.X, 0);
        return aside == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(aside);
    }

    /// <summary>
    /// Fills three quads between neighbouring cross-sections: the band, and on either side a strip of one pixel over which it fades out.
    /// </summary>
    private void Fill(Span<DrawVertex> corners, float pixel)
    {
        var cuts = CollectionsMarshal.AsSpan(sections);
        for (var i = 1; i < cuts.Length; i++)
        {
            ref readonly var a = ref cuts[i - 1];
            ref readonly var b = ref cuts[i];
            var (innerA, outerA) = (Math.Max(0, a.HalfWidth - pixel / 2), a.HalfWidth + pixel / 2);
            var (innerB, outerB) = (Math.Max(0, b.HalfWidth - pixel / 2), b.HalfWidth + pixel / 2);
            corners = Quad(corners, a, outerA, innerA, a.Clear, a.Color, b, outerB, innerB, b.Clear, b.Color);
            corners = Quad(corners, a, innerA, -innerA, a.Color, a.Color, b, innerB, -innerB, b.Color, b.Color);
            corners = Quad(corners, a, -innerA, -outerA, a.Color, a.Clear, b, -innerB, -outerB, b.Color, b.Clear);
        }
    }

    private static Span<DrawVertex> Quad(Span<DrawVertex> corners,
        in Section a, float upperA, float lowerA, uint upperColorA, uint lowerColorA,
        in Section b, float upperB, float lowerB, uint upperColorB, uint lowerColorB)
    {
        corners[0] = new DrawVertex { Position = a.Middle + a.Across * lowerA, Color = lowerColorA };
        corners[1] = new DrawVertex { Position = b.Middle + b.Across * lowerB, Color = lowerColorB };
        corners[2] = new DrawVertex { Position = b.Middle + b.Across * upperB, Color = upperColorB };
        corners[3] = new DrawVertex { Position = a.Middle + a.Across * upperA, Color = upperColorA };
        return corners[4..];
    }
}
