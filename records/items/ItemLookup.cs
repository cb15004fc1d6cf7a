namespace FumbleStar;

/// <summary>How items are found in the arrays of <see cref="ItemCollection"/>: the first that fits, or none.</summary>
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
}
