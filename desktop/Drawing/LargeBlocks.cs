using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Makes the C library of Linux return the memory of freed pictures to the system.</summary>
internal static partial class LargeBlocks
{
    private const int MmapThreshold = -3;
    private const int Large = 1 << 20;

    /// <summary>
    /// Makes every block of a megabyte or more return to the system when it is freed. By default, the C library stops that after the first
    /// large block. The program would then keep the memory of a whole scene.
    /// </summary>
    public static void GiveBackWhenFreed()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            SetOption(MmapThreshold, Large);
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries have no such option, and no need of it.
        }
    }

    /// <summary>
    /// Returns free memory between smaller blocks to the system, as after loading many pages. Takes a millisecond or two.
    /// </summary>
    public static void GiveBackGaps()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            Trim(0);
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries have no such function, and no need of it.
        }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
