using System.Numerics;

namespace Engine;

/// <summary>
/// A seeded random number generator. The same seed gives the same sequence on every machine and with every version of .NET.
/// A match has one generator for its course and another for its effects, so effects never change the result.
/// </summary>
public sealed class SeededRandom(ulong seed)
{
    /// <summary>The whole state of the generator. Setting it to an earlier value repeats the sequence from there.</summary>
    public ulong State { get; set; } = seed;

    /// <summary>A new random number between 0 and 1, both included.</summary>
    public float Value => NextShare();

    /// <summary>
    /// A whole number from <paramref name="min"/> up to, but not including, <paramref name="maxExclusive"/>. Returns min if the range is
    /// empty.
    /// </summary>
    public int Range(int min, int maxExclusive)
    {
        var count = (ulong)Math.Max(0L, (long)maxExclusive - min);
        return (int)(min + (long)Math.BigMul(Next(), count, out _));
    }

    /// <summary>A number between two bounds, both included. Either of them can be the larger one.</summary>
    public float Range(float min, float max) => (float)(min + ((double)max - min) * NextShare());

    /// <summary>A number between the X and the Y of a vector, both included.</summary>
    public float Range(Vector2 bounds) => Range(bounds.X, bounds.Y);

    /// <summary>True with the given probability: never at 0, always at 1.</summary>
    public bool NextBool(float probability) => Next24Bits() < probability * (1 << 24);

    /// <summary>A point within the circle of radius 1 about the origin. All points are equally likely.</summary>
    public Vector2 PointInCircle()
    {
        while (true)
        {
            var point = new Vector2(Range(-1f, 1f), Range(-1f, 1f));
            if (point.LengthSquared() <= 1) return point;
        }
    }

    /// <summary>An approximately normally distributed number with mean 0 and standard deviation 1.</summary>
    public float NextNormal()
    {
        var sum = -6f;
        for (var i = 0; i < 12; i++) sum += Value;
        return sum;
    }

    public T Pick<T>(IReadOnlyList<T> list) => list[Range(0, list.Count)];

    private float NextShare() => Next24Bits() / (float)((1 << 24) - 1);

    /// <summary>24 random bits, the most that a float can hold exactly.</summary>
    private uint Next24Bits() => (uint)(Next() >> 40);

    /// <summary>Returns 64 random bits by the SplitMix64 algorithm. Any seed works equally well.</summary>
    private ulong Next()
    {
        var bits = State += 0x9E3779B97F4A7C15;
        bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
        return bits ^ bits >> 31;
    }
}
