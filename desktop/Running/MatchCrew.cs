using System.Diagnostics;
using Engine;
using FumbleStar;

namespace Desktop;

/// <summary>
/// Plays many matches on all processor cores. The parts of a running match find each other through statics, so a process plays one
/// at a time: the program starts itself several times, and of J processes the first plays the matches 0, J, 2J and so on.
/// </summary>
internal static class MatchCrew
{
    /// <summary>Gives what came of each match, in their order, whoever played it.</summary>
    /// <param name="words">What makes the program play the matches.</param>
    /// <param name="share">The option that tells a process which of them are its own, such as "2/8".</param>
    public static IEnumerable<MatchFigures> Play(IReadOnlyList<string> words, string share, int matches, int jobs)
    {
        var crew = new List<Process>();
        try
        {
            for (var i = 1; i <= jobs; i++) crew.Add(Start([.. words, share, $"{i}/{jobs}"]));
            for (var i = 0; i < matches; i++)
                yield return crew[i % jobs].StandardOutput.ReadLine() is { } line
                    ? JsonRecords.Read<MatchFigures>(line)
                    : throw new InvalidOperationException($"Match {i + 1} was not played to its end.");
            foreach (var process in crew) process.WaitForExit(); // they still clean up
        }
        finally
        {
            foreach (var process in crew)
            {
                process.Kill(); // a fault leaves some at work; the others have ended
                process.Dispose();
            }
        }
    }

    private static Process Start(IEnumerable<string> words)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, words) { RedirectStandardOutput = true };
        start.Environment.Remove(UserFolder.Override); // each keeps things in a folder of its own
        // All code is compiled well at once: that halves the time of few matches, and many take no longer.
        start.Environment["DOTNET_TieredCompilation"] = "0";
        return Process.Start(start)!;
    }
}
