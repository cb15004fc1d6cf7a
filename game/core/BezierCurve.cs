namespace FumbleStar;

/// <summary>A cubic Bézier curve in local space, for objects that follow it.</summary>
public sealed class BezierCurve : Component
{
    /// <summary>Start point, two control points and end point, in local space.</summary>
    public Vector3[] points = [new(1, 0, 0), new(2, 0, 0), new(3, 0, 0), new(4, 0, 0)];

    /// <summary>Returns the world position at t, from 0 at the start to 1 at the end.</summary>
    public Vector3 GetPoint(float t) => Transform.ToWorldPoint(Bezier.GetPoint(points[0], points[1], points[2], points[3], t));

    public Vector3 GetVelocity(float t) =>
        Transform.ToWorldPoint(Bezier.GetFirstDerivative(points[0], points[1], points[2], points[3], t)) - Transform.Position;

    /// <summary>Returns the direction of movement as a unit vector; zero where the velocity is zero.</summary>
    public Vector3 GetDirection(float t)
    {
        var velocity = GetVelocity(t);
        return velocity == default ? default : Vector3.Normalize(velocity);
    }
}

/// <summary>Formulas of cubic Bézier curves. t is clamped to 0..1.</summary>
public static class Bezier
{
    public static Vector3 GetPoint(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t)
    {
        t = Math.Clamp(t, 0, 1);
        var u = 1 - t;
        return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
    }

    public static Vector3 GetFirstDerivative(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t)
    {
        t = Math.Clamp(t, 0, 1);
        var u = 1 - t;
        return 3 * u * u * (p1 - p0) + 6 * u * t * (p2 - p1) + 3 * t * t * (p3 - p2);
    }
}
