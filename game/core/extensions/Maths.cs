namespace Orvane.Extensions;

/// <summary>Linear mapping and easing, for bars and sliders.</summary>
public static class Maths
{
    /// <summary>Maps minIn..maxIn linearly to minOut..maxOut. Values outside of the range are not clamped.</summary>
    public static float Normalize(float minIn, float maxIn, float minOut, float maxOut, float value) =>
        (maxOut - minOut) / (maxIn - minIn) * (value - maxIn) + maxOut;

    public static double Normalize(double minIn, double maxIn, double minOut, double maxOut, double value) =>
        (maxOut - minOut) / (maxIn - minIn) * (value - maxIn) + maxOut;

    public static float Normalize(int minIn, int maxIn, float minOut, float maxOut, int value) =>
        (maxOut - minOut) / (maxIn - minIn) * (value - maxIn) + maxOut;

    /// <summary>Returns the elapsed share of a duration, 0 to 1. A duration of 0 is over at once.</summary>
    public static float Progress(float time, float duration) => duration > 0 ? Math.Clamp(time / duration, 0, 1) : 1;

    /// <summary>Smoothstep from 0 to 1.</summary>
    public static float Smooth(float progress) => progress * progress * (3 - 2 * progress);

    /// <summary>Rounds towards zero, to a multiple of the increment.</summary>
    public static float RoundUp(float nearestIncrement, float value) => nearestIncrement * MathF.Truncate(value / nearestIncrement);
}
