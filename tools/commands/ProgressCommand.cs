using Server;

namespace Tools;

/// <summary>Simulates a user's progress day by day and prints it, to judge rewards and prices.</summary>
public sealed class ProgressCommand : Command
{
    private static readonly int[] ReportedDays = [1, 2, 3, 7, 30, 90, 180];

    public override string Name => "progress";
    public override string Summary => "Simulates what a user wins, buys and finds in a month, to judge rewards and prices.";

    public override IReadOnlyList<Option> Options { get; } =
    [
        new("days", "N", "number of days; 30 by default"),
        new("matches-a-day", "N", "matches on each day; 8 by default"),
        new("seed", "N", "seed of the random results and decisions; 1 by default"),
    ];

    public override string Notes => "No match is really played: results are random, but distributed like measured ones.";

    public override int Run(Arguments arguments)
    {
        var (days, matchesADay) = (arguments.Count("days") ?? 30, arguments.Count("matches-a-day") ?? 8);
        using var folder = new TemporaryFolder();
        // Every simulation begins at noon, so that the result doesn't depend on the time of day at which it is started.
        var wall = new WallClock(DateTime.Today.AddHours(12));
        using var server = new GameServer(folder.Path, timeProvider: wall);
        var life = new UserProgressSimulation(server.Address, wall, matchesADay, new SeededRandom((ulong)(arguments.Integer("seed") ?? 1)));
        Console.WriteLine("State of the user at the end of some days. Owned: share of all items.");
        Console.WriteLine("The last column counts the matches after which the user had something new: "
            + "an item, a level or a higher league.");
        Console.WriteLine();
        Console.WriteLine("  day  owned  level  league         cash  coins  with something new");
        for (var day = 1; day <= days; day++)
        {
            var (matches, news) = (life.Matches, life.MatchesWithNews);
            life.SimulateDay();
            if (!ReportedDays.Contains(day) && day != days) continue;
            Console.Write($"{day,5} {life.Collected,6:P0} {life.UserLevel,6}  {life.League.ShortCode,-10}");
            Console.Write($" {life.Money.Cash,7} {life.Money.Coins,6}");
            Console.WriteLine($"  {life.MatchesWithNews - news} of {life.Matches - matches} matches");
        }
        Console.WriteLine();
        var report = new Report();
        report.Add("wins", 100f * life.Wins / life.Matches, "percent of the matches that the user won");
        report.Add("cash", (float)life.CashFromMatches / life.Matches, "cash earned per match, on average", "near 100");
        report.Add("wait", life.LongestWait, "longest series of matches without anything new, among the first 40", "2 at most");
        report.Finish();
        return 0;
    }
}
