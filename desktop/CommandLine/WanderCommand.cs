using System.Text.Json;
using FumbleStar;

namespace Desktop;

/// <summary>Lets people who press anything live in the game, to find what no test looks for.</summary>
public sealed class WanderCommand : Command
{
    public override string Name => "wander";
    public override string Summary => "Lets somebody wander through the whole game, who presses what he sees, and tells what breaks.";

    public override IReadOnlyList<Option> Options { get; } =
    [
        new("seed", "N", "of the first life, 1 if not given; the others count on from it"),
        new("minutes", "M", "how long each lasts by the game's clock; 10 if not given"),
        new("runs", "N", "so many lives; 1 if not given"),
        new("jobs", "N", "lives at the same time; as many as the machine has cores if not given"),
        new("trace", "", "tells every press"),
        new("on-call", "", "lives only those lives whose numbers are typed in, from 0 on"),
    ];

    public override string Notes => """
        The same seed is the same life: who it is, what he presses, and what befalls him. Each fault is told once for each place, with the seed,
        the second and the presses before it. The last line is JSON.
        """;

    public override int Run(Arguments arguments)
    {
        ErrorStream.OnlyFaults = true;
        var (seed, minutes, runs) = (arguments.Whole("seed") ?? 1, arguments.Count("minutes") ?? 10, arguments.Count("runs") ?? 1);
        if (arguments.Has("on-call"))
        {
            Crew.AnswerCalls(number => WanderersHome.Live(seed + number, minutes, arguments.Has("trace") ? Console.Error.WriteLine : null));
            return 0;
        }
        var (lived, matches, faults) = (0.0, 0, 0);
        foreach (var life in Crew.Play<WanderedLife>([Name, "--on-call", .. arguments.Words], runs, arguments.Jobs(runs)))
        {
            Tell(life);
            (lived, matches, faults) = (lived + life.minutes, matches + life.matches, faults + life.faults.Length);
        }
        Console.WriteLine(JsonSerializer.Serialize(new { minutes = Math.Round(lived, 1), lives = runs, matches, faults }));
        return faults > 0 ? 1 : 0;
    }

    private static void Tell(WanderedLife life)
    {
        Console.WriteLine($"seed {life.seed}: {life.temper}; {life.deeds} deeds, {life.matches} matches, {life.evenings} evenings, {life.minutes:0.0} minutes, {life.speed:0} times as fast, course {life.course}");
        foreach (var fault in life.faults)
        {
            Console.WriteLine($"  {fault.rule} at {fault.second:0.0} s, {fault.place}: {fault.words}");
            Console.WriteLine($"    after {string.Join(" | ", fault.deeds)}");
        }
    }
}
