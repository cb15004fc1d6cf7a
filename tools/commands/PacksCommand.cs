namespace Tools;

/// <summary>Opens many packs, and prints whether their contents match the odds that the game states.</summary>
public sealed class PacksCommand : Command
{
    public override string Name => "packs";
    public override string Summary => "Opens many packs, and checks whether they hold what the game promises.";

    public override IReadOnlyList<Option> Options { get; } =
    [
        new("each", "N", "number of packs of each kind; 2000 by default"),
        new("seed", "N", "seed of the random draws; 1 by default"),
    ];

    public override int Run(Arguments arguments)
    {
        var results = PackOddsCheck.Run(arguments.Count("each") ?? 2000, arguments.Integer("seed") ?? 1);
        Console.WriteLine("Odds of the first card after the guaranteed ones, by kind and rarity: as the game states them, and as drawn.");
        foreach (var result in results)
        {
            Console.WriteLine($"{result.Pack}: {result.Packs} packs opened, {result.Broken} of them with wrong contents; target: 0");
            foreach (var share in result.Shares)
            {
                var warning = share.Fits ? "" : "   too far off for chance";
                Console.WriteLine($"  {share.What,-16}{share.Promised,8:P1} stated odds{share.Drawn,8:P1} drawn{warning}");
            }
        }
        return results.TrueForAll(static result => result.Fits) ? 0 : 1;
    }
}
