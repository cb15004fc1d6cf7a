using System.Text.Json;

namespace FumbleStar;

/// <summary>
/// What the server has given and nobody has seen yet. Kept until then, so that no game that is quit in between leaves things in the lockers
/// that their owner has never met.
/// </summary>
/// <param name="key">Of the preferences.</param>
internal sealed class UnseenThings<T>(string key)
{
    private sealed class Kept { public int UserId; public T[] Items = []; }

    private static int UserId => CurrentUser.Instance.user?.Id ?? 0;

    public bool Any => LocalStore.Preferences.Has(key);

    public void Add(T[] items) => Write([.. Read(), new Kept { UserId = UserId, Items = items }]);

    /// <summary>They are still to be seen.</summary>
    public bool Has(T[] items) => PlaceOf(items, Read()) >= 0;

    /// <summary>They have been shown.</summary>
    public void Remove(T[] items)
    {
        var things = Read();
        if (PlaceOf(items, things) is >= 0 and var place) Write([.. things[..place], .. things[(place + 1)..]]);
    }

    private static int PlaceOf(T[] items, Kept[] things)
    {
        var wanted = JsonRecords.Write(items);
        return Array.FindIndex(things, kept => JsonRecords.Write(kept.Items) == wanted);
    }

    public void Clear()
    {
        if (!Any) return;
        LocalStore.Preferences.Delete(key);
        LocalStore.Preferences.Flush();
    }

    /// <summary>Of this user. Nobody is shown what others have found.</summary>
    public List<T[]> Take()
    {
        var own = Read().Where(static kept => kept.UserId == UserId).Select(static kept => kept.Items).ToList();
        Clear();
        return own;
    }

    private void Write(Kept[] things)
    {
        if (things.Length == 0) LocalStore.Preferences.Delete(key);
        else LocalStore.Preferences.SetString(key, JsonRecords.Write(things));
        LocalStore.Preferences.Flush(); // The game may be killed at any moment.
    }

    private Kept[] Read()
    {
        try { return JsonRecords.Read<Kept[]>(LocalStore.Preferences.GetString(key, "[]")); }
        catch (JsonException) { return []; }
    }
}

/// <summary>Something that the office was asked to sell.</summary>
internal sealed class OpenSale
{
    public string Name = "";
    public int Before; // purchases that the office had counted by then
}

internal static class UnseenThings
{
    /// <summary>What was in packs.</summary>
    public static readonly UnseenThings<UserChestItem> Packed = new("UnseenPacks");

    /// <summary>What was found where nothing could be unpacked, such as after a match.</summary>
    public static readonly UnseenThings<FreeItem> Found = new("UnseenFinds");

    /// <summary>What was being bought, until that is answered and unpacked. Packs aren't among it, as the office tells of them again.</summary>
    public static readonly UnseenThings<OpenSale> Bought = new("OpenSales");

    /// <summary>Kind and id of what was being bought at its padlock, until that has been seen to spring open.</summary>
    public static readonly UnseenThings<int> Unlocked = new("OpenPadlocks");

    /// <summary>From which level on the user has risen.</summary>
    public static readonly UnseenThings<int> Levels = new("UnseenLevels");

    // --- The pack of which the game has heard last. A login repeats it, in case that the answer was lost with the power ---

    private static string LatestPack => $"LatestPack{CurrentUser.Instance.user?.Id}";

    public static bool IsKnown(UserChestItem[] pack) => LocalStore.Preferences.GetString(LatestPack) == JsonRecords.Write(pack);

    public static void Know(UserChestItem[] pack) => LocalStore.Preferences.SetString(LatestPack, JsonRecords.Write(pack));
}
