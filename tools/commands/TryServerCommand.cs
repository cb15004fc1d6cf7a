namespace Tools;

/// <summary>Stress test of the game's own server: load, malformed requests and crashes. The tests run a short version of it.</summary>
public sealed class TryServerCommand : Command
{
    public override string Name => "try-server";
    public override string Summary => "Tests the game's server with crashes, malformed requests and high load.";

    public override IReadOnlyList<Option> Options { get; } =
    [
        new("kills", "N", "number of times that the server is killed during requests; 500 by default"),
        new("nonsense", "N", "number of malformed requests; 2000 by default"),
        new("events", "N", "number of requests that follow each other as fast as possible; 20000 by default"),
        new("seed", "N", "seed of the random moments and requests; 1 by default"),
    ];

    public override int Run(Arguments arguments)
    {
        var (seed, kills) = (arguments.Integer("seed") ?? 1, arguments.Count("kills") ?? 500);
        var report = new Report();
        using (var trial = new ServerStressTest(seed))
        {
            var times = trial.MeasureResponseTimes(arguments.Count("events") ?? 20_000);
            report.Add("a second", 1000 * times.Length / times.Sum(),
                "requests answered per second, when sent one after another", "over 1000");
            report.Add("99 %", times[times.Length * 99 / 100], "milliseconds within which 99 % of these requests were answered", "under 5");
            report.Add("slowest", times[^1], "milliseconds until the slowest answer");
            report.Add("memory", trial.Megabytes, "megabytes of memory that the server uses after these requests");
        }
        using (var trial = new ServerStressTest(seed))
        {
            report.Add("serverErrors", trial.SendInvalidRequests(arguments.Count("nonsense") ?? 2000),
                "malformed requests that caused an error in the server, instead of being refused", "0");
        }
        using (var trial = new ServerStressTest(seed))
        {
            trial.Kill(kills);
            report.Add("matches", trial.ConfirmedMatches, $"matches that were played while the server was killed {kills} times");
            report.Add("wrongResults", trial.CountDiscrepancies(),
                "differences between these matches and the server's data: results lost, or counted twice", "0");
        }
        report.Finish();
        return 0;
    }
}
