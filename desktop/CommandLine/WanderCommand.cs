using Engine;
using FumbleStar;

namespace Desktop;

/// <summary>Monkey testing: simulated users press random controls in the whole game, while rules are checked.</summary>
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
        new("on-call", "", "simulates only the users whose numbers are typed in, from 0 on; --jobs uses this"),
    ];

    public override string Notes => """
        The same seed gives the same user, with the same actions and the same disturbances. Each fault is reported once for each
        place, with the seed, the second and the actions before it. The last line has the totals as JSON.
        """;

    public override int Run(Arguments arguments)
    {
        ErrorStream.OnlyFaults = true;
        var (seed, minutes, runs) = (arguments.Integer("seed") ?? 1, arguments.Count("minutes") ?? 10, arguments.Count("runs") ?? 1);
        if (arguments.Has("on-call"))
        {
            WorkerProcesses.ServeJobs(number => UserSimulation.Play(seed + number, minutes, arguments.Has("trace") ? Console.Error.WriteLine : null));
            return 0;
        }
        var all = new UserSimulationTotals { lives = runs };
        // Simulated time runs much faster than real time, so a run that needs as many real minutes hangs.
        foreach (var life in WorkerProcesses.RunJobs([Name, "--on-call", .. arguments.Words], runs, arguments.Jobs(runs), TimeSpan.FromMinutes(minutes + 2), ResultOfHang))
        {
            Print(life);
            (all.minutes, all.matches, all.faults) = (all.minutes + life.minutes, all.matches + life.matches, all.faults + life.faults.Length);
        }
        all.minutes = Math.Round(all.minutes, 1);
        Console.WriteLine(JsonRecords.Write(all));
        return all.faults > 0 ? 1 : 0;

        UserSimulationResult ResultOfHang(int number, Exception fault) => new() { seed = seed + number, faults = [new UserSimulationFault { rule = "Hang", message = $"{fault.Message} --trace tells how far it got." }] };
    }

    private static void Print(UserSimulationResult life)
    {
        Console.WriteLine($"seed {life.seed}: {life.habits}; {life.deeds} deeds, {life.matches} matches, {life.sessions} evenings, {life.minutes:0.0} minutes, {life.speed:0} times as fast, course {life.checksum}");
        foreach (var fault in life.faults)
        {
            Console.WriteLine($"  {fault.rule} at {fault.second:0.0} s, {fault.place}: {fault.message}");
            Console.WriteLine($"    after {string.Join(" | ", fault.deeds)}");
        }
    }
}
