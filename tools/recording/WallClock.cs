namespace Tools;

/// <summary>
/// A simulated clock for runs that are faster than real time. Date and time of day advance with the frames of the world, if there is one,
/// and by calls of Advance.
/// </summary>
public sealed class WallClock(DateTimeOffset begins, Clock? world = null) : TimeProvider
{
    private long passed; // ticks added by Advance; other threads may read them

    public override DateTimeOffset GetUtcNow() => begins.AddTicks(Volatile.Read(ref passed)).AddSeconds(world?.RealTime ?? 0);

    /// <summary>Uptime of the simulated machine. Unlike date and time of day, it isn't changed by <see cref="Advance"/>.</summary>
    public override long GetTimestamp() => (long)((world?.RealTime ?? 0) * TimestampFrequency);

    /// <param name="seconds">Seconds to add; negative to set the time back.</param>
    public void Advance(double seconds) => Volatile.Write(ref passed, passed + TimeSpan.FromSeconds(seconds).Ticks);
}
