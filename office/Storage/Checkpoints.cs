using Microsoft.Data.Sqlite;

namespace Office;

/// <summary>
/// Runs checkpoints, which copy SQLite's write-ahead log into the database file. They keep the disk busy, so they wait for a moment without
/// requests. They run on their own thread and connection.
/// </summary>
/// <param name="furtherWork">Further disk work, done after each checkpoint.</param>
internal sealed class Checkpoints(Func<SqliteConnection> connect, Action<SqliteConnection> furtherWork) : IDisposable
{
    private const int Worthwhile = 200, Urgent = 4000; // numbers of transactions that justify a checkpoint, and that force one
    private const int QuietMilliseconds = 300;

    private volatile int pending = Worthwhile; // The last run may have ended without a checkpoint.
    private volatile bool closing;
    private long latestTime;
    private Task checkpoint = Task.CompletedTask;

    /// <summary>Called after each transaction, never by two threads at once.</summary>
    public void Count()
    {
        pending++;
        Volatile.Write(ref latestTime, Environment.TickCount64);
        if (pending >= Worthwhile && checkpoint.IsCompleted) checkpoint = Task.Run(RunCheckpoint);
    }

    private async Task RunCheckpoint()
    {
        while (!closing && pending < Urgent && Environment.TickCount64 - Volatile.Read(ref latestTime) < QuietMilliseconds) await Task.Delay(QuietMilliseconds / 3);
        pending = 0;
        try
        {
            using var connection = connect();
            using var command = connection.CreateCommand();
            command.CommandText = "PRAGMA wal_checkpoint(PASSIVE)"; // blocks no other reader or writer
            command.ExecuteNonQuery();
            furtherWork(connection);
        }
        catch (SqliteException fault)
        {
            EngineLog.Warning($"The office's journal grows. {fault.Message}"); // The next checkpoint copies the rest.
        }
    }

    public void Dispose()
    {
        closing = true;
        checkpoint.Wait();
    }
}
