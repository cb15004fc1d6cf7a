namespace Tools;

/// <summary>Monkey test: simulated users press random controls in the whole game, while rules are checked.</summary>
public sealed class WanderCommand : Command
{
    public override string Name => "wander";
    public override string Summary => "Lets simulated users press whatever they see in the whole game, and reports what breaks.";

    public override IReadOnlyList<Option> Options { get; } =
    [
        new("seed", "N", "seed of the first user, 1 by default; each further user has the next number"),
        new("minutes", "M", "minutes of game time for each user; 10 by default"),
        new("runs", "N", "number of users; 1 by default"),
        new("jobs", "N", "number of users at the same time; by default, one for each processor core"),
        new("trace", "", "prints every action"),
        new("worker", "", "simulates only the users whose numbers are typed in, from 0 on; --jobs starts processes with this option"),
    ];

    public override string Notes => """
        The same seed gives the same user, with the same actions and disturbances, and the same checksum. A fault is a broken
        rule, such as an error in the log or a button that does nothing. It is reported once for each place, with the second of
        game time and the actions before it. The last line has the totals as JSON.
        """;

    public override int Run(Arguments arguments)
    {
        var (seed, minutes, runs) = (arguments.Integer("seed") ?? 1, arguments.Count("minutes") ?? 10, arguments.Count("runs") ?? 1);
        if (arguments.Has("worker"))
        {
            WorkerProcesses.ServeJobs(number =>
                UserSimulation.Play(seed + number, minutes, arguments.Has("trace") ? Console.Error.WriteLine : null));
            return 0;
        }
        var all = new UserSimulationTotals { users = runs };
        // Simulated time runs much faster than real time. So a run has hung if it takes two real minutes more than its simulated minutes.
        var longest = TimeSpan.FromMinutes(minutes + 2);
        string[] words = [Name, "--worker", .. arguments.Words];
        foreach (var result in WorkerProcesses.RunJobs(words, runs, arguments.Jobs(runs), longest, ResultOfHang))
        {
            Print(result);
            all.minutes += result.minutes;
            all.matches += result.matches;
            all.faults += result.faults.Length;
            foreach (var (what, count) in result.ends) all.ends[what] = all.ends.GetValueOrDefault(what) + count;
        }
        all.minutes = Math.Round(all.minutes, 1);
        Console.WriteLine(JsonRecords.Write(all));
        return all.faults > 0 ? 1 : 0;

        UserSimulationResult ResultOfHang(int number, Exception fault)
        {
            var hang = new UserSimulationFault { rule = "Hang", message = $"{fault.Message} --trace shows how far it came." };
            return new() { seed = seed + number, faults = [hang] };
        }
    }

    private static void Print(UserSimulationResult result)
    {
        Console.WriteLine($"seed {result.seed}: {result.actions} actions in {result.sessions} sessions with {result.matches} matches, "
            + $"{result.minutes:0.0} minutes of game time, {result.speed:0} times faster than real time, checksum {result.checksum}");
        Console.WriteLine($"  {result.habits}");
        foreach (var fault in result.faults)
        {
            Console.WriteLine($"  FAULT {fault.rule} at {fault.second:0.0} s in {fault.place}: {fault.message}");
            Console.WriteLine($"    last actions: {string.Join(" | ", fault.lastActions)}");
        }
    }
}
