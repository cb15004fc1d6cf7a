namespace Tests;

/// <summary>Measures what something leaves to be collected.</summary>
internal static class Garbage
{
    /// <summary>In bytes. What the game leaves, it leaves again and again; what .NET itself needs on this thread, whenever that comes, it needs once.</summary>
    public static long Of(Action work) => Math.Min(OfOne(work), OfOne(work));

    private static long OfOne(Action work)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        work();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
