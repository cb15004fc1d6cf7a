namespace FumbleStar;

/// <summary>
/// Pieces of kit that the user owns or can unlock. They are sorted for the kit screen: first the user's own in the chosen order, then
/// locked ones, the easiest to unlock first.
/// </summary>
public sealed class KitInventory(User user)
{
    private static readonly string[] starterKits = ["RookieKit", "VarsityKit"];

    /// <summary>Returns the condition or price for unlocking a piece; null if it can be worn.</summary>
    public CardLock? LockOf(Item piece) => CurrentUser.Instance.Has(piece) ? null : CardLock.Of(piece, user);

    public Item[] Sort(IEnumerable<Item> items, SortMode mode)
    {
        var own = items.Where(CurrentUser.Instance.Has);
        own = mode switch
        {
            SortMode.Rarity => own.OrderBy(static item => item.Rarity),
            SortMode.Alphabetical => own.OrderBy(ItemNames.ShortName, StringComparer.OrdinalIgnoreCase),
            _ => own.OrderByDescending(NewItems.Instance.Contains),
        };
        var others = items.Where(item => !item.HideFromUsers && LockOf(item) is not null)
            .OrderBy(static item => item.UnlockLevel).ThenBy(static item => item.UnlockGames + item.UnlockWins)
            .ThenBy(static item => item.UnlockCoins).ThenBy(static item => item.UnlockCash);
        return [.. own, .. others];
    }

    /// <summary>Returns the kits of which the user owns at least one piece. Starter kits come first.</summary>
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

    public int PiecesOwned(Kit kit) => PiecesOf(kit).Count(piece => piece is not null && CurrentUser.Instance.Has(piece));

    public static Item?[] PiecesOf(Kit kit)
    {
        kit.AssignItems();
        return [kit.helmet, kit.jersey, kit.pants, kit.boots];
    }
}
