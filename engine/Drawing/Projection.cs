using System.Numerics;

namespace Engine;

/// <summary>The projection of a camera: converts points in the world to pixels, and finds objects outside the view.</summary>
internal readonly struct Projection
{
    private readonly Matrix4x4 worldToClip;
    private readonly Rect pixels;

    /// <summary>Planes of the view frustum. Points outside have a negative distance from one of them.</summary>
    private readonly Vector4 leftEdge, rightEdge, lowerEdge, upperEdge;

    public Projection(in Matrix4x4 worldToClip, Rect pixels)
    {
        (this.worldToClip, this.pixels) = (worldToClip, pixels);
        var m = worldToClip;
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        (leftEdge, rightEdge, lowerEdge, upperEdge) = (Plane(w + x), Plane(w - x), Plane(w + y), Plane(w - y));

        static Vector4 Plane(Vector4 plane) => plane / new Vector3(plane.X, plane.Y, plane.Z).Length();
    }

    /// <summary>True if a part of a rectangle in local space may be in view.</summary>
    /// <param name="margin">Space that an effect needs around the rectangle, as a share of its size.</param>
    public bool MayReach(in Matrix4x4 toWorld, Rect place, float margin)
    {
        var middle = new Vector4(Vector3.Transform(new Vector3(place.Center, 0), toWorld), 1);
        var across = new Vector4(toWorld.M11, toWorld.M12, toWorld.M13, 0) * place.Width * (0.5f + margin);
        var up = new Vector4(toWorld.M21, toWorld.M22, toWorld.M23, 0) * place.Height * (0.5f + margin);
        return IsWithin(leftEdge) && IsWithin(rightEdge) && IsWithin(lowerEdge) && IsWithin(upperEdge);

        bool IsWithin(Vector4 edge) =>
            Vector4.Dot(edge, middle) + MathF.Abs(Vector4.Dot(edge, across)) + MathF.Abs(Vector4.Dot(edge, up)) >= 0;
    }

    /// <summary>Height of a local unit in pixels, at the origin of the transform.</summary>
    public float PixelsPerUnit(in Matrix4x4 toWorld)
    {
        var origin = toWorld.Translation;
        var up = new Vector3(toWorld.M21, toWorld.M22, toWorld.M23);
        return Vector2.Distance(ToPixel(origin), ToPixel(origin + up));
    }

    /// <summary>Bounding box in pixels of a rectangle in local space.</summary>
    public Rect Bounds(in Matrix4x4 toWorld, Rect area)
    {
        var low = new Vector2(float.MaxValue);
        var high = new Vector2(float.MinValue);
        ReadOnlySpan<Vector2> corners = [new(area.X, area.Y), new(area.Right, area.Y), new(area.Right, area.Top), new(area.X, area.Top)];
        foreach (var corner in corners)
        {
            var pixel = ToPixel(Vector3.Transform(new Vector3(corner, 0), toWorld));
            low = Vector2.Min(low, pixel);
            high = Vector2.Max(high, pixel);
        }
        return new Rect(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }

    private Vector2 ToPixel(Vector3 point)
    {
        var seen = Vector4.Transform(new Vector4(point, 1), worldToClip);
        return new Vector2(pixels.X, pixels.Y) + pixels.Size * (new Vector2(seen.X, seen.Y) / seen.W + Vector2.One) / 2;
    }
}
