using System.Text.Json.Nodes;

namespace Tools;

/// <summary>Measures how three players of the catalogue move: the smallest, the median and the largest.</summary>
public sealed class MeasureCommand : Command
{
    public override string Name => "measure";
    public override string Summary => "Measures how players run, jump, dive, throw, kick and fall.";
    public override string Notes => "The last line has the players' figures as JSON.";

    public override int Run(Arguments arguments)
    {
        var players = Choose();
        var all = players.Select(player => new CharacterMeasure(player).Take().ToList()).ToList();
        Console.WriteLine("Three players: the smallest, the median and the largest. Times are in seconds of the match. "
            + "Lengths are in units of the field,");
        Console.WriteLine($"which has {2 * MatchField.GoalLine} between the goal lines.");
        Console.WriteLine();
        Console.WriteLine($"{"",-20}{string.Concat(players.Select(player => $"{player.ShortCode,16}"))}");
        foreach (var (row, metric) in all[0].Index())
        {
            var values = all.Select(figures => $"{Rounded(figures[row].Value),16}");
            Console.WriteLine($"{metric.Name,-20}{string.Concat(values)}   {metric.Meaning}");
        }

        Console.WriteLine();
        Console.WriteLine("Length of a throw, by the thrower's ball control (a stat from 0 to 100) and by how long the throw was charged");
        Console.WriteLine($"{"ball control",-20}{string.Concat(Controls.Select(control => $"{control,16}"))}");
        foreach (var seconds in ChargeTimes)
        {
            var lengths = Controls.Select(control => $"{Rounded(ThrowLength(players[1], control, seconds)),16}");
            Console.WriteLine($"{$"{seconds} s",-20}{string.Concat(lengths)}");
        }

        WriteKicks();

        Console.WriteLine();
        Console.WriteLine(new JsonObject(players.Zip(all, (player, figures) =>
            KeyValuePair.Create<string, JsonNode?>(player.ShortCode, new JsonObject(figures.Select(metric =>
                KeyValuePair.Create<string, JsonNode?>(metric.Name, Rounded(metric.Value))))))).ToJsonString());
        return 0;
    }

    /// <summary>Prints the lengths of kick-offs by angle and power. A star marks a field goal.</summary>
    private static void WriteKicks()
    {
        Console.WriteLine();
        Console.WriteLine("Length of a kick-off, by its angle and by the power on the meter (0 to 1). A star marks a field goal.");
        Console.WriteLine($"{"kick-off at",-20}{string.Concat(KickAngles.Select(angle => $"{$"{angle}\u00b0",16}"))}");
        foreach (var power in KickPowers)
        {
            var lengths = KickAngles.Select(angle => KickMeasure.Take(angle, power))
                .Select(kick => $"{Rounded(kick.Distance)}{(kick.FieldGoal ? "*" : "")}".PadLeft(16));
            Console.WriteLine($"{$"power {power}",-20}{string.Concat(lengths)}");
        }
    }

    private static readonly float[] KickAngles = [15, 30, 40, 46, 52, 60];
    private static readonly float[] KickPowers = [0, 0.25f, 0.5f, 0.75f, 0.9f, 1];
    private static readonly int[] Controls = [0, 50, 100];
    private static readonly double[] ChargeTimes = [0.3, 1, 1.7, 2.4];

    private static double ThrowLength(Player player, int control, double seconds)
    {
        var thrower = player.Copy();
        thrower.BallControl = control;
        return CharacterMeasure.ThrowReach(thrower, seconds, fromAir: false);
    }

    /// <summary>Returns the smallest, the median and the largest player of the catalogue.</summary>
    private static Player[] Choose()
    {
        using var world = new World();
        BuiltInTables.Load();
        var bySize = ItemCollection.Instance.Players.OrderBy(player => player.Scale).ToList();
        return [bySize[0], bySize[bySize.Count / 2], bySize[^1]];
    }

    private static double Rounded(double value) => Math.Round(value, 2);
}
