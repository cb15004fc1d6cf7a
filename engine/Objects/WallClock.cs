namespace Engine;

/// <summary>
/// A clock on the wall for lives that are lived faster than others: it leaps when somebody lets time pass, and between that it goes with a
/// world's frames, or stands still where there is none.
/// </summary>
public sealed class WallClock(DateTimeOffset begins, Clock? world = null) : TimeProvider
{
    private long passed; // ticks; the office reads it in threads of its own

    public override DateTimeOffset GetUtcNow() => begins.AddTicks(Volatile.Read(ref passed)).AddSeconds(world?.RealTime ?? 0);

    /// <param name="seconds">Below 0, somebody sets the clock back.</param>
    public void Pass(double seconds) => Volatile.Write(ref passed, passed + TimeSpan.FromSeconds(seconds).Ticks);
}
