using System.Diagnostics;

namespace Tools;

/// <summary>
/// Distributes numbered jobs, such as simulated matches, over several processes. A game has static state, so a process can run only one at
/// a time. The program starts itself several times, and each free process gets the next number. These worker processes end when their
/// standard input closes, which also happens if this process crashes.
/// </summary>
internal static class WorkerProcesses
{
    /// <summary>Runs all jobs in new processes, and returns the results in the order of their numbers.</summary>
    /// <param name="words">Command line of the worker processes, which must call <see cref="ServeJobs"/>.</param>
    /// <param name="longest">Time limit per job; null for none.</param>
    /// <param name="lost">Creates the result of a job that failed or took too long. If null, the exception is thrown.</param>
    public static IEnumerable<T> RunJobs<T>(IReadOnlyList<string> words, int count, int jobs,
        TimeSpan? longest = null, Func<int, Exception, T>? lost = null) where T : new()
    {
        var results = Enumerable.Range(0, count).Select(static _ => new TaskCompletionSource<T>()).ToList();
        var next = -1;
        var workers = Enumerable.Range(0, jobs).Select(_ => Start(words))
            .Select(worker => Task.Factory.StartNew(() => Work(worker), TaskCreationOptions.LongRunning)).ToArray();
        foreach (var result in results) yield return result.Task.GetAwaiter().GetResult();
        Task.WaitAll(workers);

        void Work(Process worker)
        {
            for (var number = Interlocked.Increment(ref next); number < count; number = Interlocked.Increment(ref next))
            {
                try { results[number].SetResult(Ask<T>(worker, number, longest ?? Timeout.InfiniteTimeSpan)); }
                catch (Exception fault)
                {
                    worker.Dispose();
                    if (lost is null)
                    {
                        results[number].SetException(fault);
                        return;
                    }
                    results[number].SetResult(lost(number, fault));
                    worker = Start(words);
                }
            }
            worker.StandardInput.Close();
            worker.WaitForExit();
            worker.Dispose();
        }
    }

    /// <summary>Runs in the worker processes: reads job numbers from standard input, and prints the results as JSON.</summary>
    public static void ServeJobs(Func<int, object> play)
    {
        using var newUserFolder = new FreshUserFolder();
        while (int.TryParse(Console.ReadLine(), out var number) && number >= 0) Console.WriteLine(JsonRecords.Write(play(number)));
    }

    private static T Ask<T>(Process worker, int number, TimeSpan longest)
    {
        using var limit = new Timer(_ => worker.Kill(), null, longest, Timeout.InfiniteTimeSpan);
        worker.StandardInput.WriteLine(number);
        return worker.StandardOutput.ReadLine() is { } line
            ? JsonRecords.Read<T>(line)
            : throw new InvalidOperationException($"Job {number} did not end.");
    }

    private static Process Start(IReadOnlyList<string> words)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, words) { RedirectStandardInput = true, RedirectStandardOutput = true };
        start.Environment.Remove(UserFolder.Override); // each process gets a user folder of its own
        // Full optimization from the first call halves the time of short runs, and costs nothing in long ones.
        start.Environment["DOTNET_TieredCompilation"] = "0";
        return Process.Start(start)!;
    }
}
