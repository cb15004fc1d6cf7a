using System.Text.Json;

namespace FumbleStar;

/// <summary>
/// Rewards and purchases from the server that the user hasn't seen yet. They are stored until they are shown, even after a restart.
/// </summary>
/// <param name="key">Key in the preferences.</param>
internal sealed class UnseenRewards<T>(string key)
{
    private sealed class Entry { public int UserId; public T[] Items = []; }

    private static int UserId => CurrentUser.Instance.user?.Id ?? 0;

    public bool Any => LocalStore.Preferences.Has(key);

    /// <summary>The stored rewards and purchases of the present user, in the groups in which they were added.</summary>
    public IEnumerable<T[]> All => Read().Where(static kept => kept.UserId == UserId).Select(static kept => kept.Items);

    public void Add(T[] items) => Write([.. Read(), new Entry { UserId = UserId, Items = items }]);

    /// <summary>Returns true if the items haven't been shown yet.</summary>
    public bool Has(T[] items) => IndexOf(items, Read()) >= 0;

    /// <summary>Removes items that have been shown.</summary>
    public void Remove(T[] items)
    {
        var entries = Read();
        if (IndexOf(items, entries) is >= 0 and var place) Write([.. entries[..place], .. entries[(place + 1)..]]);
    }

    private static int IndexOf(T[] items, Entry[] entries)
    {
        var json = JsonRecords.Write(items);
        return Array.FindIndex(entries, kept => kept.UserId == UserId && JsonRecords.Write(kept.Items) == json);
    }

    public void Clear() => TakeAll();

    /// <summary>Returns and removes all items that the present user hasn't seen yet. Those of other users are kept.</summary>
    public List<T[]> TakeAll()
    {
        if (!Any) return [];
        var entries = Read().ToLookup(static kept => kept.UserId == UserId);
        Write([.. entries[false]]);
        return [.. entries[true].Select(static kept => kept.Items)];
    }

    private void Write(Entry[] entries)
    {
        if (entries.Length == 0) LocalStore.Preferences.Delete(key);
        else LocalStore.Preferences.SetString(key, JsonRecords.Write(entries));
        LocalStore.Preferences.Flush(); // The game may be killed at any moment.
    }

    private Entry[] Read()
    {
        try { return JsonRecords.Read<Entry[]>(LocalStore.Preferences.GetString(key, "[]")); }
        catch (JsonException) { return []; }
    }
}

/// <summary>Purchase that was requested from the server.</summary>
internal sealed class PendingPurchase
{
    public string Name = "";
    public int Before; // number of purchases that the server had counted before this one
}

internal static class UnseenRewards
{
    /// <summary>Contents of opened packs that the user hasn't seen yet.</summary>
    public static readonly UnseenRewards<UserChestItem> Packed = new("UnseenPacks");

    /// <summary>Items that the user got without a pack, such as in a match, and hasn't seen yet.</summary>
    public static readonly UnseenRewards<FreeItem> Found = new("UnseenFinds");

    /// <summary>Purchases that weren't answered or shown yet. Excludes single packs, which each login reports again.</summary>
    public static readonly UnseenRewards<PendingPurchase> Bought = new("OpenSales");

    /// <summary>Kind and Id of bought items for which the unlocking animation wasn't shown yet.</summary>
    public static readonly UnseenRewards<int> Unlocked = new("OpenPadlocks");

    /// <summary>The user's level before a level-up that wasn't shown yet.</summary>
    public static readonly UnseenRewards<int> Levels = new("UnseenLevels");

    // --- Last pack that the server has reported. Each login repeats it, as the first answer may have been lost ---

    private static string LatestPack => $"LatestPack{CurrentUser.Instance.user?.Id}";

    public static bool IsKnown(UserChestItem[] pack) => LocalStore.Preferences.GetString(LatestPack) == JsonRecords.Write(pack);

    public static void RememberPack(UserChestItem[] pack) => LocalStore.Preferences.SetString(LatestPack, JsonRecords.Write(pack));
}
