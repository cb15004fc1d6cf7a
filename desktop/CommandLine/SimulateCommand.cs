using Engine;
using FumbleStar;

namespace Desktop;

/// <summary>Plays matches without anybody, to find out how they go.</summary>
public sealed class SimulateCommand : Command
{
    public override string Name => "simulate";
    public override string Summary => "Plays whole matches without a window, and tells what came of them.";

    public override IReadOnlyList<Option> Options { get; } =
    [
        new("matches", "N", "so many; 1 if not given"),
        new("seed", "N", "of the first match, 1 if not given; the others count on from it"),
        new("type", "TYPE", "such as Offline or Tournament"),
        new("teams", "A,B", "two short codes; else each seed draws its own"),
        new("level", "NAME", "the stadium's short code"),
        new("home-level", "0-4", "how good the computer is at home"),
        new("away-level", "0-4", "and away"),
        new("size", "WIDTHxHEIGHT", "of the picture for which it is filmed"),
        new("view", "0-2", "the camera that a player would choose"),
    ];

    public override string Notes => """
        Each match is a line of JSON. The same seed gives the same line, but for "speed": how many times faster than a
        clock on the wall it went. The last line holds the means, and the longest time that anybody was stuck in any match.
        """;

    public override int Run(Arguments arguments)
    {
        var (first, count) = (arguments.Whole("seed") ?? 1, Math.Max(1, arguments.Whole("matches") ?? 1));
        var order = new SimulatedMatch(arguments.Text("type"), arguments.Text("teams"), arguments.Text("level"), arguments.Whole("home-level"), arguments.Whole("away-level"),
            Screen: arguments.Size("size"), View: arguments.Whole("view"));
        using var strangersFolder = new StrangersFolder();
        var matches = new List<MatchFigures>();
        for (var seed = first; seed < first + count; seed++)
        {
            matches.Add(MatchSimulation.Play(seed, order));
            Console.WriteLine(JsonRecords.Write(matches[^1]));
        }
        Console.WriteLine(JsonRecords.Write(MatchFigures.MeanOf(matches)));
        return 0;
    }
}
