using System.Collections.Concurrent;
using System.Data.Common;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Reasons why the user's changes can't be saved, and are lost when the program ends.</summary>
public enum SavingTrouble
{
    None,
    DiskFull,

    /// <summary>The folder is missing, or closed to the program.</summary>
    NoAccess,

    /// <summary>Another program that still runs keeps the same file.</summary>
    HeldByOther,
}

/// <summary>
/// Saves the user's files, from any thread. Callers that can't save go on from memory. They need not report it: the log and <see
/// cref="Trouble"/> do.
/// </summary>
public static class Saving
{
    private const long LeastRoom = 1 << 20; // free bytes below which the disk counts as full

    private static readonly ConcurrentDictionary<string, SavingTrouble> troubles = [];
    private static readonly ConcurrentDictionary<string, Claimed> claims = [];
    private static readonly List<PosixSignalRegistration> signals = [];
    private static readonly Lock lossLock = new();
    private static DateTime? worstLoss;

    private sealed record Claimed(FileStream? Turn, bool IsOurs = true);

    /// <summary>
    /// Raised when the program ends, by itself or because the system, a terminal or another program wants it: the last moment to save. It
    /// comes on a thread of its own.
    /// </summary>
    public static event Action? Ending;

    static Saving()
    {
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Ending?.Invoke();
        foreach (var signal in (ReadOnlySpan<PosixSignal>)[PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP])
            signals.Add(PosixSignalRegistration.Create(signal, _ => Ending?.Invoke())); // and then it ends as it would have
    }

    /// <summary>What is wrong now, as long as something could not be saved.</summary>
    public static SavingTrouble Trouble => troubles.IsEmpty ? SavingTrouble.None : troubles.Values.FirstOrDefault();

    /// <summary>
    /// Runs an action that saves a file. Returns true if the file is on the disk; otherwise <see cref="Trouble"/> tells why not.
    /// </summary>
    public static bool Try(string path, Action save)
    {
        try
        {
            save();
            ReportSuccess(path);
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or DbException)
        {
            ReportFailure(path, fault);
            return false;
        }
    }

    /// <summary>Reports an error that was caught without <see cref="Try"/>, and finds its cause.</summary>
    public static void ReportFailure(string path, Exception fault) =>
        ReportFailure(path, IsDiskFull(path, fault) ? SavingTrouble.DiskFull : FileLock.IsLockViolation(fault) ? SavingTrouble.HeldByOther : SavingTrouble.NoAccess, fault.Message);

    /// <summary>Reports a failure whose cause is known.</summary>
    public static void ReportFailure(string path, SavingTrouble trouble, string reason)
    {
        var known = troubles.TryGetValue(path, out var before) && before == trouble;
        troubles[path] = trouble;
        if (!known) EngineLog.Error($"{path} can't be saved. {reason}");
    }

    /// <summary>Reports that a file could not be read, and that the player has lost something by it.</summary>
    /// <param name="backTo">Time of the backup that replaces the file; default if there is none and the data is lost.</param>
    public static void ReportDamage(DateTime backTo = default)
    {
        lock (lossLock)
            if (worstLoss is null || backTo < worstLoss) worstLoss = backTo;
    }

    /// <summary>
    /// Returns the worst loss that was reported to <see cref="ReportDamage"/> since the last call, to tell the player; null if there was none.
    /// </summary>
    public static DateTime? TakeWorstLoss()
    {
        lock (lossLock)
        {
            var told = worstLoss;
            worstLoss = null;
            return told;
        }
    }

    public static void ReportSuccess(string path) => troubles.TryRemove(path, out _);

    /// <summary>
    /// Claims a file that is read now and later written as a whole. Returns false if another running program has claimed it. The result
    /// stays the same until the program ends, because a second program would overwrite what the first has saved meanwhile.
    /// </summary>
    public static bool Claim(string path)
    {
        return claims.GetOrAdd(path, static path =>
        {
            try
            {
                return new Claimed(FileLock.Acquire(path + ".lock", TimeSpan.Zero));
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                return new Claimed(null, !FileLock.IsLockViolation(fault)); // A folder that can't be written to is claimed by no program.
            }
        }).IsOurs;
    }

    private static bool IsDiskFull(string path, Exception fault)
    {
        var code = fault.HResult & 0xFFFF;
        if (OperatingSystem.IsWindows() ? code is 39 or 112 : code is 28 or 69 or 122) return true; // disk full, or the user's quota of it
        try { return fault is DbException && new DriveInfo(Path.GetDirectoryName(path)!).AvailableFreeSpace < LeastRoom; } // Databases report other errors, too.
        catch (Exception unknown) when (unknown is IOException or UnauthorizedAccessException or ArgumentException) { return false; }
    }
}
