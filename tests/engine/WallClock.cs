namespace Tests;

/// <summary>A clock on the wall that stands still until somebody moves it.</summary>
internal sealed class WallClock : TimeProvider
{
    public DateTimeOffset Now = DateTimeOffset.UnixEpoch;
    public override DateTimeOffset GetUtcNow() => Now;
}
