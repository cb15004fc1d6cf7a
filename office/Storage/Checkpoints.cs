using Microsoft.Data.Sqlite;

namespace Office;

/// <summary>
/// What is written lies in a journal first, and is taken over into the file now and then. That takes a while, so it has a connection and a thread
/// of its own, and no request waits for it.
/// </summary>
internal sealed class Checkpoints(Func<SqliteConnection> connect) : IDisposable
{
    private const int Transactions = 200; // between two of them

    private int waiting;
    private Task work = Task.CompletedTask;

    /// <summary>Called after each transaction, by one at a time.</summary>
    public void Count()
    {
        if (++waiting < Transactions || !work.IsCompleted) return;
        waiting = 0;
        work = Task.Run(TakeOver);
    }

    private void TakeOver()
    {
        try
        {
            using var connection = connect();
            using var command = connection.CreateCommand();
            command.CommandText = "PRAGMA wal_checkpoint(PASSIVE)"; // lets everybody else read and write
            command.ExecuteNonQuery();
        }
        catch (SqliteException fault)
        {
            EngineLog.Warning($"The office's journal grows. {fault.Message}"); // The next one takes over what this one has left.
        }
    }

    public void Dispose() => work.Wait();
}
