namespace Tools;

/// <summary>Opens many packs, and prints whether their contents match the odds that the game states.</summary>
public static class PacksReport
{
    /// <returns>True if the contents of all kinds of packs match the stated odds.</returns>
    public static bool Write(int packs, int seed)
    {
        Console.WriteLine("Odds of the first card after the guaranteed ones, by kind and rarity: as the game states them, and as drawn.");
        var results = PackOddsCheck.Run(packs, seed);
        foreach (var result in results)
        {
            Console.WriteLine($"{result.Pack}: {result.Packs} packs opened, {result.Broken} of them with wrong contents; target: 0");
            foreach (var share in result.Shares)
            {
                var warning = share.Fits ? "" : "   too far off for chance";
                Console.WriteLine($"  {share.What,-16}{share.Promised,8:P1} stated odds{share.Drawn,8:P1} drawn{warning}");
            }
        }
        return results.TrueForAll(static result => result.Fits);
    }
}
