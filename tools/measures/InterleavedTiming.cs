using System.Diagnostics;

namespace Tools;

/// <summary>Compares how long two kinds of frames take. They run in turns, so that other programs slow both down equally.</summary>
internal static class InterleavedTiming
{
    public const int FramesPerTurn = 10;

    /// <summary>Median seconds per frame of each kind.</summary>
    public static (double First, double Second) Measure(int rounds, Action first, Action second)
    {
        var (firsts, seconds) = (new double[rounds], new double[rounds]);
        for (var i = -1; i < rounds; i++)
        {
            var (one, other) = (Time(first), Time(second));
            if (i >= 0) (firsts[i], seconds[i]) = (one, other); // the first round is a warm-up
        }
        return (Median(firsts), Median(seconds));
    }

    private static double Time(Action frame)
    {
        var began = Stopwatch.GetTimestamp();
        for (var i = 0; i < FramesPerTurn; i++) frame();
        return Stopwatch.GetElapsedTime(began).TotalSeconds / FramesPerTurn;
    }

    private static double Median(double[] times)
    {
        Array.Sort(times);
        return times[times.Length / 2];
    }
}
