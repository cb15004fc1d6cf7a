using Server;

namespace Tools;

/// <summary>Opens many packs of each kind with the server's code, and compares their contents with the odds that the game states.</summary>
public sealed class PackOddsCheck
{
    /// <summary>Largest difference between stated and drawn odds that can be due to chance, in standard deviations.</summary>
    private const double LargestDeviation = 5;

    public sealed record Share(string What, double Promised, double Drawn, bool Fits);

    /// <param name="Broken">Number of packs with too few or too many cards, too many coins, or without a guaranteed item.</param>
    /// <param name="Shares">Stated and drawn odds of each kind and rarity, for the first card after the guaranteed ones.</param>
    public sealed record Result(string Pack, int Packs, int Broken, IReadOnlyList<Share> Shares)
    {
        public bool Fits => Broken == 0 && Shares.All(static share => share.Fits);
    }

    public static List<Result> Run(int packs, int seed = 1)
    {
        using var folder = new TemporaryFolder();
        using var database = new Database(folder.Path);
        var catalogue = new Catalogue();
        var rules = new SettingsFile<Rules>("economy").Value;
        var time = new RequestTime(DateTimeOffset.UtcNow.ToUnixTimeSeconds(), 0, rules.Day.BeginsAtHour);
        var context = new RequestContext(database, catalogue, rules, time, seed);
        return database.Transact(() =>
        {
            NewUserSetup.SetUp(context);
            var asNewUser = catalogue.Chests.Select(chest => Open(context, chest, packs)).ToList();
            context.Stats.UserLevel = catalogue.UserLevels.Max(static step => step.Level);
            return (List<Result>)[.. asNewUser, .. catalogue.Chests.Select(chest => Open(context, chest, packs))];
        });
    }

    private static Result Open(RequestContext context, Chest chest, int packs)
    {
        var rows = context.Catalogue.ChestItems.Where(row => row.ChestId == chest.Id).ToArray();
        var guaranteed = rows.Where(static row => row.Guaranteed).ToArray();
        var mostCoins = rows.Where(static row => row.Kind == Kind.Coins).Sum(static row => row.QuantityMax);
        var (broken, drawn) = (0, new Dictionary<ChestItem, int>());
        for (var i = 0; i < packs; i++)
        {
            context.LatestPack.Clear();
            context.Packs.Open(chest);
            var found = context.LatestPack.ToArray();
            var coins = found.Where(static item => item.Kind == Kind.Coins).Sum(static item => item.Quantity);
            var isWrongAmount = found.Length < chest.ItemCountMin || found.Length > chest.ItemCountMax || coins > mostCoins;
            if (isWrongAmount || !guaranteed.All(row => found.Any(item => Is(item, row)))) broken++;
            // Counts only the first card after the guaranteed ones. Later cards have other odds, as some items can come only once per pack.
            if (context.Packs.Draw(chest).ElementAtOrDefault(guaranteed.Length) is { } first)
                drawn[first] = drawn.GetValueOrDefault(first) + 1;
        }
        var (totalWeight, drawnCount) = ((double)rows.Sum(static row => row.Weighting), (double)drawn.Values.Sum());
        var shares = rows.Where(static row => row.Weighting > 0).Select(row =>
        {
            var (promised, share) = (row.Weighting / totalWeight, drawn.GetValueOrDefault(row) / drawnCount);
            var deviation = Math.Sqrt(promised * (1 - promised) / drawnCount);
            var fits = Math.Abs(share - promised) <= LargestDeviation * deviation;
            return new Share(row.Kind == Kind.Coins ? "Coins" : $"{row.Kind} {(Item.ItemRarity)row.Rarity}", promised, share, fits);
        });
        return new Result($"{chest.ShortCode} at level {context.Stats.UserLevel}", packs, broken, [.. shares]);

        bool Is(UserChestItem item, ChestItem row) =>
            item.ItemType == row.ItemType && item.Quantity >= row.QuantityMin && item.Quantity <= row.QuantityMax
            && (row.Kind is Kind.Cash or Kind.Coins || context.Catalogue.FindItem(row.Kind, item.ShortCode)!.Rarity == row.Rarity);
    }
}
