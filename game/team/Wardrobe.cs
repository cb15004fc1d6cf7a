namespace FumbleStar;

/// <summary>What hangs in the kit room: first the user's own things in the order asked for, then what can still be had, the nearest first.</summary>
public sealed class Wardrobe(User user)
{
    private static readonly string[] starterKits = ["RookieKit", "VarsityKit"];

    private readonly Unlocks owned = user.Unlocked ?? new Unlocks();

    public Item[] Sort(IEnumerable<Item> things, SortMode mode)
    {
        var own = things.Where(owned.Has);
        own = mode switch
        {
            SortMode.Rarity => own.OrderBy(static thing => thing.Rarity),
            SortMode.Alphabetical => own.OrderBy(NameOf, StringComparer.OrdinalIgnoreCase),
            _ => own.OrderByDescending(NewThings.Instance.Contains),
        };
        var others = things.Where(thing => !thing.HideFromUsers && CardLock.Of(thing, user) is not null)
            .OrderBy(static thing => thing.UnlockLevel).ThenBy(static thing => thing.UnlockGames + thing.UnlockWins).ThenBy(static thing => thing.UnlockCoins).ThenBy(static thing => thing.UnlockCash);
        return [.. own, .. others];
    }

    /// <summary>Emblems all have the same second name.</summary>
    private static string NameOf(Item thing) => thing is Emblem ? thing.FirstName : thing.SecondName;

    /// <summary>Kits of which the user has something. Those of the first days come first.</summary>
    public Kit[] Sort(Kit[] kits, SortMode mode)
    {
        var known = kits.Where(kit => PiecesOwned(kit) > 0).OrderByDescending(static kit => starterKits.Contains(kit.ShortCode));
        return
        [
            .. mode switch
            {
                SortMode.Rarity => known.ThenByDescending(RarityOf),
                SortMode.Alphabetical => known.ThenBy(static kit => kit.Name, StringComparer.OrdinalIgnoreCase),
                _ => known.ThenByDescending(PiecesOwned),
            },
        ];
    }

    private static int RarityOf(Kit kit) => PiecesOf(kit).Sum(static piece => piece?.Rarity ?? 0);

    public int PiecesOwned(Kit kit) => PiecesOf(kit).Count(piece => piece is not null && owned.Has(piece));

    public static Item?[] PiecesOf(Kit kit)
    {
        var items = ItemCollection.Instance;
        return [items.Helmets.ById(kit.Helmet), items.Jerseys.ById(kit.Jersey), items.Pants.ById(kit.Pants), items.Boots.ById(kit.Boots)];
    }
}
