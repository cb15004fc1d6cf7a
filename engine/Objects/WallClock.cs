namespace Engine;

/// <summary>
/// Date and time of day for runs faster than real time. They advance with the frames of a world, if one is given, and by
/// <see cref="Advance"/>.
/// </summary>
public sealed class WallClock(DateTimeOffset begins, Clock? world = null) : TimeProvider
{
    private long passed; // ticks; threads of the server read them

    public override DateTimeOffset GetUtcNow() => begins.AddTicks(Volatile.Read(ref passed)).AddSeconds(world?.RealTime ?? 0);

    /// <param name="seconds">Negative to set the clock back.</param>
    public void Advance(double seconds) => Volatile.Write(ref passed, passed + TimeSpan.FromSeconds(seconds).Ticks);
}
