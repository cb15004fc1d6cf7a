namespace FumbleStar;

/// <summary>Finds the items that rewards refer to, and those that complete a kit.</summary>
public sealed partial class ChestController
{
    /// <summary>Returns an item of the catalogue; null for cash, coins, packs and unknown ids.</summary>
    public static Item? GetItem(int itemType, int itemId) => ItemCollection.Instance.TableOf(itemType).ById(itemId);

    public static Item? GetItem(int itemType, string shortCode) => ItemCollection.Instance.TableOf(itemType).ByShortCode(shortCode);
    public static Item? GetItem(UserChestItem entry) => GetItem(entry.ItemType, entry.ShortCode);

    /// <summary>Returns the id of an item or pack; -1 if the catalogue lacks it.</summary>
    public static int GetItemId(int itemType, string itemShortCode)
    {
        var isPack = itemType == (int)Kind.Chest;
        return (isPack ? ItemCollection.Instance.Chests.ByShortCode(itemShortCode)?.Id : GetItem(itemType, itemShortCode)?.Id) ?? -1;
    }

    /// <summary>
    /// Finds complete kits of the user that have pieces among the given items. Returns, for each of these kits, the index of its last
    /// piece. The card of that piece tells the user that the kit is complete.
    /// </summary>
    public static int[] CheckItemsForKit(IReadOnlyList<int> itemIds, IReadOnlyList<int> itemTypes)
    {
        var places = new OrderedDictionary<Kit, int>();
        if (CurrentUser.Instance.user?.Unlocked is not { } owned) return [];
        for (var i = 0; i < itemIds.Count; i++)
            foreach (var kit in ItemCollection.Instance.Kits)
                if (Has(kit, itemTypes[i], itemIds[i]) && IsWhole(kit)) places[kit] = i;
        return [.. places.Values];

        bool IsWhole(Kit kit) =>
            owned.Helmets.Contains(kit.Helmet) && owned.Jerseys.Contains(kit.Jersey)
            && owned.Pants.Contains(kit.Pants) && owned.Boots.Contains(kit.Boots);
    }

    private static bool Has(Kit kit, int itemType, int itemId) => itemId == (Kind)itemType switch
    {
        Kind.Helmet => kit.Helmet,
        Kind.Jersey => kit.Jersey,
        Kind.Pants => kit.Pants,
        Kind.Boots => kit.Boots,
        _ => int.MinValue,
    };
}
