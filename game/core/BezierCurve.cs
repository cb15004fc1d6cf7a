namespace FumbleStar;

/// <summary>A bent way through the space of its object, for things that follow it.</summary>
public sealed class BezierCurve : Component
{
    /// <summary>The beginning, two points that pull at the way, and the end.</summary>
    public Vector3[] points = [new(1, 0, 0), new(2, 0, 0), new(3, 0, 0), new(4, 0, 0)];

    /// <summary>Where in the world one is after the share t of the way.</summary>
    public Vector3 GetPoint(float t) => Transform.ToWorldPoint(Bezier.GetPoint(points[0], points[1], points[2], points[3], t));

    public Vector3 GetVelocity(float t) =>
        Transform.ToWorldPoint(Bezier.GetFirstDerivative(points[0], points[1], points[2], points[3], t)) - Transform.Position;

    /// <summary>Where one is heading, with length 1; zero where the way stands still.</summary>
    public Vector3 GetDirection(float t)
    {
        var velocity = GetVelocity(t);
        return velocity == default ? default : Vector3.Normalize(velocity);
    }
}

/// <summary>The arithmetic of such ways. The share t is kept between 0 and 1.</summary>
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
