namespace Tools;

/// <summary>Simulates the first ten matches of new users, and prints how often they win.</summary>
public sealed class CareersCommand : Command
{
    // A newcomer who loses two matches in a row, each by more touchdowns and field goals than this, would probably give up.
    private const int MostScoresBehind = 3;

    public override string Name => "careers";
    public override string Summary => "Plays the first ten matches of new users, and prints how often they win.";

    public override IReadOnlyList<Option> Options { get; } =
    [
        new("users", "N", "number of new users; 16 by default"),
        StartOptions.Habit,
        new("seed", "N", "seed of the first user, 1 by default; each further user has the next number"),
        new("jobs", "N", "number of users at the same time; by default, one for each processor core"),
        new("worker", "", "simulates only the users whose numbers are typed in, from 0 on; --jobs starts processes with this option"),
    ];

    public override string Notes => "As in the game, the opponents follow from the results so far.";

    public override int Run(Arguments arguments)
    {
        var (seed, habit, users) = (arguments.Integer("seed") ?? 1, StartOptions.HabitOf(arguments), arguments.Count("users") ?? 16);
        if (arguments.Has("worker")) WorkerProcesses.ServeJobs(number => Career.Play(seed + number, habit));
        else Write([.. WorkerProcesses.RunJobs<Career>([Name, "--worker", .. arguments.Words], users, arguments.Jobs(users))]);
        return 0;
    }

    private static void Write(IReadOnlyList<Career> careers)
    {
        Console.WriteLine("First matches of simulated newcomers. Points: mean of the newcomers : mean of their opponents.");
        Console.WriteLine("Worst result: touchdowns and field goals by which a newcomer led at the end; negative if behind.");
        Console.WriteLine();
        Console.WriteLine("match  type        wins  points        worst result");
        for (var number = 0; number < Career.MatchTypes.Length; number++)
        {
            var matches = careers.Select(career => career.matches[number]).ToList();
            Console.Write($"{number + 1,5}  {Career.MatchTypes[number],-10} {matches.Average(static match => match.winShare),5:P0}");
            var (own, theirs) = (matches.Average(static match => match.own), matches.Average(static match => match.theirs));
            Console.WriteLine($"  {own,5:F1} : {theirs,-5:F1}  {matches.Min(static match => match.lead),3:F0}");
        }
        Console.WriteLine();
        var wins = careers.Select(static career => career.matches.Sum(static match => match.winShare)).ToList();
        var lastWins = careers.Average(static career => career.matches.TakeLast(3).Average(static match => match.winShare));
        var report = new Report();
        report.Add("wins", wins.Average(), $"mean number of wins in these {Career.MatchTypes.Length} matches", "5 to 7.5");
        report.Add("fewest wins", wins.Min(), "wins of the newcomer with the fewest");
        report.Add("last wins", lastWins * 100, "percent of the last three matches that were won");
        report.Add("crushed", careers.Average(static career => IsCrushed(career) ? 100.0 : 0),
            $"percent of the newcomers who lost two matches in a row by more than {MostScoresBehind} scores each", "0");
        report.Finish();
    }

    private static bool IsCrushed(Career career) => career.matches.Zip(career.matches.Skip(1))
        .Any(static pair => pair.First.lead < -MostScoresBehind && pair.Second.lead < -MostScoresBehind);
}
