namespace Engine;

/// <summary>A point of a curve, with the slopes of the curve before and after it.</summary>
public record struct CurveKey(float Time, float Value, float SlopeIn = 0, float SlopeOut = 0)
{
    /// <summary>A value for SlopeOut that keeps the value of the curve constant up to the next point.</summary>
    public const float Hold = float.MaxValue;
}

/// <summary>
/// A value that changes over time, as in animation clips and easings, or that depends on another value, as in settings. Points are
/// connected by cubic curves. Before the first point and after the last one, the value stays the same.
/// </summary>
public sealed class Curve
{
    public Curve() { }
    public Curve(params CurveKey[] keys) => Keys = keys;

    public CurveKey[] Keys { get; init; } = [];

    /// <summary>Easing from 0 to 1 at constant speed. Each call returns a new curve, because a settings file may change it.</summary>
    public static Curve Linear => new(new(0, 0, 1, 1), new(1, 1, 1, 1));
    public static Curve In => new(new(0, 0), new(1, 1, SlopeIn: 2));
    public static Curve Out => new(new(0, 0, SlopeOut: 2), new(1, 1));
    public static Curve InOut => new(new(0, 0), new(1, 1));

    /// <summary>Easing from 0 to 1 that first goes a little below 0.</summary>
    public static Curve InBack => new(new(0, 0), new(1, 1, SlopeIn: 4.7f));

    /// <summary>Easing from 0 to 1 that goes a little beyond 1 and comes back.</summary>
    public static Curve OutBack => new(new(0, 0, SlopeOut: 4.7f), new(1, 1));

    /// <summary>Goes quickly from 0 to 1, then back to 0 with fading oscillations.</summary>
    public static Curve Punch => Smooth((0, 0), (0.15f, 1), (0.35f, -0.2f), (0.55f, 0.06f), (0.75f, -0.015f), (1, 0));

    /// <summary>A smooth curve through the points, without overshoot.</summary>
    public static Curve Smooth(params ReadOnlySpan<(float Time, float Value)> points) => new(SmoothKeys(points, closed: false));

    /// <summary>Straight lines from point to point.</summary>
    public static Curve Straight(params ReadOnlySpan<(float Time, float Value)> points)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            var slopeBefore = i > 0 ? SlopeBetween(points, i - 1) : 0;
            var slopeAfter = i < keys.Length - 1 ? SlopeBetween(points, i) : 0;
            keys[i] = new CurveKey(points[i].Time, points[i].Value, slopeBefore, slopeAfter);
        }
        return new Curve(keys);
    }

    /// <summary>
    /// Finds the slopes for a smooth curve: 0 at turning points and ends, otherwise the harmonic mean of the slopes to both neighbours. The
    /// first and last point of a closed curve are the same point of a loop, and get the same slope.
    /// </summary>
    internal static CurveKey[] SmoothKeys(ReadOnlySpan<(float Time, float Value)> points, bool closed)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            var slope = 0f;
            if (i > 0 && i < keys.Length - 1) slope = HarmonicMean(SlopeBetween(points, i - 1), SlopeBetween(points, i));
            else if (closed && keys.Length > 1) slope = HarmonicMean(SlopeBetween(points, keys.Length - 2), SlopeBetween(points, 0));
            keys[i] = new CurveKey(points[i].Time, points[i].Value, slope, slope);
        }
        return keys;

        static float HarmonicMean(float a, float b) => a * b > 0 ? 2 * a * b / (a + b) : 0;
    }

    private static float SlopeBetween(ReadOnlySpan<(float Time, float Value)> points, int from) =>
        (points[from + 1].Value - points[from].Value) / (points[from + 1].Time - points[from].Time);

    public float Evaluate(float time)
    {
        var keys = Keys;
        if (keys.Length == 0) return 0;
        if (time <= keys[0].Time) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;
        var next = 1;
        while (keys[next].Time <= time) next++;
        return Interpolate(in keys[next - 1], in keys[next], time);
    }

    private static float Interpolate(in CurveKey a, in CurveKey b, float time)
    {
        if (a.SlopeOut == CurveKey.Hold) return a.Value;
        var width = b.Time - a.Time;
        var u = (time - a.Time) / width;
        var v = 1 - u;
        return a.Value * v * v * (1 + 2 * u) + b.Value * u * u * (1 + 2 * v) + width * u * v * (v * a.SlopeOut - u * b.SlopeIn);
    }
}
