using System.Diagnostics;

namespace Engine;

/// <summary>
/// Lock files, by which several running programs take turns in writing shared files. The system releases a lock when its program ends.
/// </summary>
public static class FileLock
{
    // Error codes of each operating system for a file that another program has locked.
    private const int LinuxHeld = 11, MacHeld = 35, WindowsHeld = 32;

    /// <summary>Waits for a lock. Dispose the returned stream to release it.</summary>
    /// <param name="file">Path of the lock file, which is created if it is missing.</param>
    /// <exception cref="IOException">
    /// Another program still has the lock (<see cref="IsLockViolation"/>), or the file can't be created.
    /// </exception>
    public static FileStream Acquire(string file, TimeSpan timeout)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        return RetryWhileHeld(
            () => new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), timeout, IsLockViolation);
    }

    /// <summary>
    /// Runs an action on a file, and returns its result. Repeats it while another program has locked the file, until the timeout.
    /// </summary>
    internal static T RetryWhileHeld<T>(Func<T> open, TimeSpan timeout, Func<Exception, bool> isHeld)
    {
        for (var began = Stopwatch.GetTimestamp(); ; Thread.Sleep(20))
        {
            try
            {
                return open();
            }
            catch (Exception fault) when (isHeld(fault) && Stopwatch.GetElapsedTime(began) < timeout)
            {
                // The loop tries again after a short sleep.
            }
        }
    }

    /// <summary>Returns true if a file operation failed because another program has locked the file.</summary>
    public static bool IsLockViolation(Exception fault)
    {
        var held = OperatingSystem.IsWindows() ? WindowsHeld : OperatingSystem.IsMacOS() ? MacHeld : LinuxHeld;
        return fault is IOException && (fault.HResult & 0xFFFF) == held;
    }
}
