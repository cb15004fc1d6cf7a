namespace FumbleStar;

/// <summary>How items and chests are found in the arrays of <see cref="ItemCollection"/>: the first that fits, or none.</summary>
public static class ItemLookup
{
    public static T? ById<T>(this T[] items, int id) where T : Item
    {
        foreach (var item in items)
            if (item.Id == id) return item;
        return null;
    }

    public static T? ByShortCode<T>(this T[] items, string shortCode) where T : Item
    {
        foreach (var item in items)
            if (item.ShortCode == shortCode) return item;
        return null;
    }

    public static Chest? ById(this Chest[] chests, int? id) => Array.Find(chests, chest => chest.Id == id);

    public static Chest? ByShortCode(this Chest[] chests, string? shortCode) => Array.Find(chests, chest => chest.ShortCode == shortCode);
}
