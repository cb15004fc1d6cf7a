namespace Engine;

/// <summary>
/// A wall clock for runs faster than real time. It leaps by <see cref="Advance"/>, and otherwise follows a world's frames, or stands still
/// without a world.
/// </summary>
public sealed class WallClock(DateTimeOffset begins, Clock? world = null) : TimeProvider
{
    private long passed; // ticks; the server reads them on threads of its own

    public override DateTimeOffset GetUtcNow() => begins.AddTicks(Volatile.Read(ref passed)).AddSeconds(world?.RealTime ?? 0);

    /// <param name="seconds">Negative to set the clock back.</param>
    public void Advance(double seconds) => Volatile.Write(ref passed, passed + TimeSpan.FromSeconds(seconds).Ticks);
}
