namespace Tools;

/// <summary>Prints the results of simulated newcomers in their first ten matches.</summary>
public static class CareerReport
{
    // A newcomer who loses two matches in a row, each by more touchdowns and field goals than this, would probably give up.
    private const int MostScoresBehind = 3;

    public static void Write(IReadOnlyList<Career> careers)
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
