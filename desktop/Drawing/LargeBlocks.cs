using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>How the C library of Linux treats the memory of pictures and textures.</summary>
internal static partial class LargeBlocks
{
    private const int MmapThreshold = -3;
    private const int Large = 1 << 20;

    /// <summary>
    /// Lets every block of a megabyte or more return to the system when it is freed. By itself the library gives that up
    /// after the first large one, and what a page or a whole scene needed would stay with the program to its end.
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

    /// <summary>Returns what lies free between smaller blocks, as after the reading of many pages. Takes a millisecond or two.</summary>
    public static void GiveBackGaps()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            Trim(0);
        }
        catch (EntryPointNotFoundException)
        {
            // As above.
        }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
