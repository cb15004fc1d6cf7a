namespace Tests;

/// <summary>Measures the memory that an action allocates.</summary>
internal static class Garbage
{
    /// <summary>
    /// Returns the fewest bytes allocated in three runs, as a list may grow once and .NET may do work of its own on this thread.
    /// </summary>
    public static long Of(Action work) => Enumerable.Range(0, 3).Min(_ => OfOne(work));

    private static long OfOne(Action work)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        work();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
