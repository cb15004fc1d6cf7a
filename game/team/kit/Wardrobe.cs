namespace FumbleStar;

/// <summary>What hangs in the kit room: first the user's own things in the order asked for, then what can still be had, the nearest first.</summary>
public sealed class Wardrobe(User user)
{
    private static readonly string[] starterKits = ["RookieKit", "VarsityKit"];

    private readonly Unlocks owned = user.Unlocked ?? new Unlocks();
    private readonly Team[] teams = [.. CurrentUser.Instance.userTeams.Select(static own => ItemCollection.Instance.OfflineTeams.ById(own.TeamIndex)).OfType<Team>()];

    /// <summary>What one of the user's teams came with is there for all of them.</summary>
    public bool Has(Item piece) => owned.Has(piece) || Array.Exists(teams, team => team.Wears(piece));

    /// <summary>What keeps the user from wearing something.</summary>
    public CardLock? LockOf(Item piece) => Has(piece) ? null : CardLock.Of(piece, user);

    public Item[] Sort(IEnumerable<Item> things, SortMode mode)
    {
        var own = things.Where(Has);
        own = mode switch
        {
            SortMode.Rarity => own.OrderBy(static thing => thing.Rarity),
            SortMode.Alphabetical => own.OrderBy(ItemNames.ShortName, StringComparer.OrdinalIgnoreCase),
            _ => own.OrderByDescending(NewThings.Instance.Contains),
        };
        var others = things.Where(thing => !thing.HideFromUsers && LockOf(thing) is not null)
            .OrderBy(static thing => thing.UnlockLevel).ThenBy(static thing => thing.UnlockGames + thing.UnlockWins).ThenBy(static thing => thing.UnlockCoins).ThenBy(static thing => thing.UnlockCash);
        return [.. own, .. others];
    }

    /// <summary>Kits of which the user has something. Those of the first days come first.</summary>
    public Kit[] Sort(Kit[] kits, SortMode mode)
    {
        var known = kits.Where(kit => PiecesOwned(kit) > 0).OrderByDescending(static kit => starterKits.Contains(kit.ShortCode));
        return
        [
            .. mode switch
            {
                SortMode.Rarity => known.ThenByDescending(static kit => kit.AssignItems().GetKitRarity()),
                SortMode.Alphabetical => known.ThenBy(static kit => kit.Name, StringComparer.OrdinalIgnoreCase),
                _ => known.ThenByDescending(PiecesOwned),
            },
        ];
    }

    public int PiecesOwned(Kit kit) => PiecesOf(kit).Count(piece => piece is not null && Has(piece));

    public static Item?[] PiecesOf(Kit kit)
    {
        kit.AssignItems();
        return [kit.helmet, kit.jersey, kit.pants, kit.boots];
    }
}
