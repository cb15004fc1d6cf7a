namespace Tests;

/// <summary>Measures what something leaves to be collected.</summary>
internal static class Garbage
{
    /// <summary>In bytes. What the game leaves, it leaves again and again; a list may grow once, and .NET do some work of its own on this thread.</summary>
    public static long Of(Action work) => Enumerable.Range(0, 3).Min(_ => OfOne(work));

    private static long OfOne(Action work)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        work();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
