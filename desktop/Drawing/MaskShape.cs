using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>
/// A shape that hides parts of other pictures: a sprite mask, or a clipping shape of the interface. The shader samples its texture for each
/// pixel, so the edges are antialiased.
/// </summary>
internal readonly struct MaskShape
{
    public readonly TexturePage Page;
    public readonly bool Clips; // true for a clipping shape, false for a sprite mask

    /// <summary>Dot products with a point in clip space (x, y, w) give its homogeneous coordinates on the shape (0 to 1).</summary>
    public readonly Vector3 Across, Up, Depth;

    /// <summary>
    /// Texture coordinates of the shape's picture: its lower left corner, then the vector from there to the upper right corner.
    /// </summary>
    public readonly Vector4 Source;

    /// <summary>Start and end of the nine-slice's middle part, as shares of the shape and of its picture.</summary>
    public readonly Vector4 CutsAcross, CutsUp;

    /// <summary>Bounding box in normalized device coordinates.</summary>
    public readonly Vector2 Low, High;

    /// <param name="quads">Vertices of one quad, or of nine for a nine-slice sprite.</param>
    public MaskShape(TexturePage page, ReadOnlySpan<DrawVertex> quads, in Matrix4x4 worldToClip, bool clips)
    {
        (Page, Clips) = (page, clips);
        var side = quads.Length == 4 ? 1 : 3;
        ref readonly var lowerLeft = ref quads[(side - 1) * side * 4];
        ref readonly var lowerRight = ref quads[(side * side - 1) * 4 + 1];
        ref readonly var upperLeft = ref quads[3];

        var corner = ToClipSpace(lowerLeft.Position, worldToClip);
        var across = ToClipSpace(lowerRight.Position, worldToClip) - corner;
        var up = ToClipSpace(upperLeft.Position, worldToClip) - corner;
        (Across, Up, Depth) = (Vector3.Cross(up, corner), Vector3.Cross(corner, across), Vector3.Cross(across, up));

        var extent = new Vector2(lowerRight.Uv.X - lowerLeft.Uv.X, upperLeft.Uv.Y - lowerLeft.Uv.Y);
        Source = new Vector4(page.UvOrigin + lowerLeft.Uv * page.UvSize, extent.X * page.UvSize.X, extent.Y * page.UvSize.Y);
        CutsAcross = CutsUp = new Vector4(0, 1, 0, 1);
        if (side == 3)
        {
            ref readonly var first = ref quads[6 * 4 + 2]; // upper right corner of the lower left piece
            ref readonly var last = ref quads[2 * 4]; // lower left corner of the upper right piece
            var place = upperLeft.Local with { X = lowerRight.Local.X } - lowerLeft.Local;
            var (from, to) = ((first.Local - lowerLeft.Local) / place, (last.Local - lowerLeft.Local) / place);
            var (sourceFrom, sourceTo) = ((first.Uv - lowerLeft.Uv) / extent, (last.Uv - lowerLeft.Uv) / extent);
            CutsAcross = new Vector4(from.X, to.X, sourceFrom.X, sourceTo.X);
            CutsUp = new Vector4(from.Y, to.Y, sourceFrom.Y, sourceTo.Y);
        }

        (Low, High) = Bounds([corner, corner + across, corner + up, corner + across + up]);
    }

    public bool Overlaps(Vector2 low, Vector2 high) => low.X < High.X && Low.X < high.X && low.Y < High.Y && Low.Y < high.Y;

    /// <summary>Axis-aligned bounding box of the vertices in normalized device coordinates.</summary>
    public static (Vector2 Low, Vector2 High) Bounds(ReadOnlySpan<DrawVertex> vertices, in Matrix4x4 worldToClip)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (ref readonly var vertex in vertices) Include(ToClipSpace(vertex.Position, worldToClip), ref low, ref high);
        return (low, high);
    }

    private static (Vector2 Low, Vector2 High) Bounds(ReadOnlySpan<Vector3> places)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var place in places) Include(place, ref low, ref high);
        return (low, high);
    }

    private static void Include(Vector3 place, ref Vector2 low, ref Vector2 high)
    {
        var point = new Vector2(place.X, place.Y) / place.Z;
        low = Vector2.Min(low, point);
        high = Vector2.Max(high, point);
    }

    /// <summary>Transforms a point to clip space and returns x, y and w.</summary>
    private static Vector3 ToClipSpace(Vector3 point, in Matrix4x4 worldToClip)
    {
        var seen = Vector4.Transform(new Vector4(point, 1), worldToClip);
        return new Vector3(seen.X, seen.Y, seen.W);
    }
}
