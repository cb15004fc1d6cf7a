using System.Numerics;

namespace Engine;

/// <summary>A ray from the camera through a point of the screen.</summary>
internal readonly record struct ViewRay(Vector3 From, Vector3 Along)
{
    public static ViewRay Through(Camera camera, Vector2 pixel)
    {
        var depth = camera.Transform.Position.Z + camera.Near;
        var from = camera.ScreenToWorld(pixel, depth);
        return new ViewRay(from, camera.ScreenToWorld(pixel, depth + 1) - from);
    }

    /// <summary>
    /// Returns the intersection with a transform's plane, in the transform's space; float.MaxValue if the ray is parallel to it.
    /// </summary>
    public Vector2 On(Transform transform)
    {
        // Solves From + Along * t = origin + across * x + up * y for x and y.
        var toWorld = transform.ToWorld;
        var across = new Vector3(toWorld.M11, toWorld.M12, toWorld.M13);
        var up = new Vector3(toWorld.M21, toWorld.M22, toWorld.M23);
        var offset = From - toWorld.Translation;
        var normal = Vector3.Cross(up, Along);
        var share = Vector3.Dot(across, normal);
        if (MathF.Abs(share) < 1e-12f) return new Vector2(float.MaxValue);
        return new Vector2(Vector3.Dot(offset, normal), Vector3.Dot(across, Vector3.Cross(offset, Along))) / share;
    }
}
