using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Settings of the C library's heap on Linux, so that it returns the memory of freed pictures to the system.</summary>
internal static partial class NativeHeap
{
    private const int MmapThreshold = -3;
    private const int Large = 1 << 20;

    /// <summary>
    /// Makes the heap return each block of a megabyte or more as soon as it is freed. By default, it does so only for the first large
    /// block, and the program would keep the memory of a whole scene.
    /// </summary>
    public static void ReturnLargeBlocksWhenFreed()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            SetOption(MmapThreshold, Large);
        }
        catch (EntryPointNotFoundException)
        {
            // C libraries other than glibc don't have this option, and don't need it.
        }
    }

    /// <summary>Returns free memory between smaller blocks to the system. Takes one or two milliseconds.</summary>
    public static void ReturnUnusedMemory()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            Trim(0);
        }
        catch (EntryPointNotFoundException)
        {
            // C libraries other than glibc don't have this function, and don't need it.
        }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
