namespace Desktop;

/// <summary>Opens many packs and prints whether their contents match the odds that the game states.</summary>
public static class PacksReport
{
    /// <returns>True if all kinds of packs match.</returns>
    public static bool Write(int packs, int seed)
    {
        var results = PackTrial.Run(packs, seed);
        foreach (var result in results)
        {
            Console.WriteLine($"{result.Pack}: {result.Packs} packs, {result.Broken} of them not as described");
            foreach (var share in result.Shares)
                Console.WriteLine($"  {share.What,-16}{share.Promised,8:P1} promised{share.Drawn,8:P1} drawn{(share.Fits ? "" : "   too far off")}");
        }
        return results.TrueForAll(static result => result.Fits);
    }
}
