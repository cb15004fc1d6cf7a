using System.Collections.Concurrent;
using System.Data.Common;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Reasons why the user's changes can't be saved, and are lost when the program ends.</summary>
public enum SavingTrouble
{
    None,
    DiskFull,

    /// <summary>The folder is missing, or the program isn't allowed to write to it.</summary>
    NoAccess,

    /// <summary>Another running game has claimed the same file, or another program has locked it.</summary>
    HeldByOther,
}

/// <summary>
/// Runs code that saves the user's files, on any thread. Errors are logged, and <see cref="Trouble"/> has their cause, which is shown to
/// the user. So callers need no error handling: they keep their data in memory and save it later.
/// </summary>
public static class Saving
{
    private const long LeastRoom = 1 << 20; // free bytes below which the disk counts as full

    private static readonly ConcurrentDictionary<string, SavingTrouble> troubles = [];
    private static readonly ConcurrentDictionary<string, FileClaim> claims = [];
    private static readonly List<PosixSignalRegistration> signals = [];
    private static readonly Lock lossLock = new();
    private static DateTime? worstLoss;

    private sealed record FileClaim(FileStream? Lock, bool IsOurs = true);

    /// <summary>
    /// Raised when the program ends, also by Ctrl+C or when the system shuts down. This is the last moment to save. Any thread
    /// can raise it.
    /// </summary>
    public static event Action? Ending;

    static Saving()
    {
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Ending?.Invoke();
        // After the event, the signal ends the program as usual.
        foreach (var signal in (ReadOnlySpan<PosixSignal>)[PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP])
            signals.Add(PosixSignalRegistration.Create(signal, _ => Ending?.Invoke()));
    }

    /// <summary>The reason why a file can't be saved at present; None if all are saved.</summary>
    public static SavingTrouble Trouble => troubles.IsEmpty ? SavingTrouble.None : troubles.Values.FirstOrDefault();

    /// <summary>
    /// Runs an action that saves a file. Returns false after an error, which is logged and reported by <see cref="Trouble"/>.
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

    /// <summary>
    /// Logs that a file can't be saved, and finds the cause for <see cref="Trouble"/> from the exception. For callers that catch exceptions
    /// themselves instead of using <see cref="Try"/>.
    /// </summary>
    public static void ReportFailure(string path, Exception fault)
    {
        var trouble = IsDiskFull(path, fault) ? SavingTrouble.DiskFull
            : FileLock.IsLockViolation(fault) ? SavingTrouble.HeldByOther
            : SavingTrouble.NoAccess;
        ReportFailure(path, trouble, fault.Message);
    }

    /// <summary>Logs that a file can't be saved, and stores the cause for <see cref="Trouble"/> until the file has been saved.</summary>
    public static void ReportFailure(string path, SavingTrouble trouble, string reason)
    {
        var known = troubles.TryGetValue(path, out var before) && before == trouble;
        troubles[path] = trouble;
        if (!known) EngineLog.Error($"{path} can't be saved. {reason}");
    }

    /// <summary>Reports that the user has lost data because a file was damaged.</summary>
    /// <param name="backTo">Time of the backup that replaces the file; default if there is none and the data is lost.</param>
    public static void ReportDamage(DateTime backTo = default)
    {
        lock (lossLock)
            if (worstLoss is null || backTo < worstLoss) worstLoss = backTo;
    }

    /// <summary>
    /// Returns the time of the oldest backup that has replaced a damaged file since the last call. Returns default if a damaged file had no
    /// backup, and null if no file was damaged.
    /// </summary>
    public static DateTime? TakeWorstLoss()
    {
        lock (lossLock)
        {
            var loss = worstLoss;
            worstLoss = null;
            return loss;
        }
    }

    /// <summary>Removes the stored reason why a file couldn't be saved. Called when the file has been saved.</summary>
    public static void ReportSuccess(string path) => troubles.TryRemove(path, out _);

    /// <summary>
    /// Claims a file for this program until it ends, so that two running games don't overwrite each other's changes. Returns false if
    /// another running program has claimed it. Later calls return the same result.
    /// </summary>
    public static bool Claim(string path)
    {
        return claims.GetOrAdd(path, static path =>
        {
            try
            {
                return new FileClaim(FileLock.Acquire(path + ".lock", TimeSpan.Zero));
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                // If the lock file can't be created, as in a read-only folder, no other program can claim the file either.
                return new FileClaim(null, !FileLock.IsLockViolation(fault));
            }
        }).IsOurs;
    }

    private static bool IsDiskFull(string path, Exception fault)
    {
        var code = fault.HResult & 0xFFFF;
        if (OperatingSystem.IsWindows() ? code is 39 or 112 : code is 28 or 69 or 122) return true; // disk full, or disk quota used up
        // Databases have error codes of their own. Their errors count as a full disk if hardly any space is free.
        try { return fault is DbException && new DriveInfo(Path.GetDirectoryName(path)!).AvailableFreeSpace < LeastRoom; }
        catch (Exception unknown) when (unknown is IOException or UnauthorizedAccessException or ArgumentException) { return false; }
    }
}
