namespace Orvane.Extensions;

/// <summary>Straight lines for bars and sliders.</summary>
public static class Maths
{
    /// <summary>Leads minIn to minOut, maxIn to maxOut, and everything else in proportion, also beyond them.</summary>
    public static float Normalize(float minIn, float maxIn, float minOut, float maxOut, float value) =>
        (maxOut - minOut) / (maxIn - minIn) * (value - maxIn) + maxOut;

    public static double Normalize(double minIn, double maxIn, double minOut, double maxOut, double value) =>
        (maxOut - minOut) / (maxIn - minIn) * (value - maxIn) + maxOut;

    public static float Normalize(int minIn, int maxIn, float minOut, float maxOut, int value) =>
        (maxOut - minOut) / (maxIn - minIn) * (value - maxIn) + maxOut;

    /// <summary>How much of its duration something has behind it, 0 to 1. What takes no time is over at once.</summary>
    public static float Progress(float time, float duration) => duration > 0 ? Math.Clamp(time / duration, 0, 1) : 1;

    /// <summary>Begins and ends softly on the way from 0 to 1.</summary>
    public static float Smooth(float progress) => progress * progress * (3 - 2 * progress);

    /// <summary>The nearest multiple of the increment on the way to zero.</summary>
    public static float RoundUp(float nearestIncrement, float value) => nearestIncrement * MathF.Truncate(value / nearestIncrement);
}
