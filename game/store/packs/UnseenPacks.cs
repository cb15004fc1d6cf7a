using System.Text.Json;

namespace FumbleStar;

/// <summary>
/// What was in packs that the server has opened and nobody has seen yet. Kept until then, so that no game that is quit in between leaves cards
/// in the lockers that their owner has never met.
/// </summary>
internal static class UnseenPacks
{
    private const string Key = "UnseenPacks";

    private sealed class Kept { public int UserId; public UserChestItem[] Items = []; }

    private static int UserId => CurrentUser.Instance.user?.Id ?? 0;

    public static bool Any => LocalStore.Preferences.Has(Key);

    public static void Add(UserChestItem[] items) => Write([.. Read(), new Kept { UserId = UserId, Items = items }]);

    public static void Clear()
    {
        if (!Any) return;
        LocalStore.Preferences.Delete(Key);
        LocalStore.Preferences.Flush();
    }

    /// <summary>Of this user. Nobody is shown what others have found.</summary>
    public static List<UserChestItem[]> Take()
    {
        var own = Read().Where(static kept => kept.UserId == UserId).Select(static kept => kept.Items).ToList();
        Clear();
        return own;
    }

    private static void Write(Kept[] packs)
    {
        LocalStore.Preferences.SetString(Key, JsonRecords.Write(packs));
        LocalStore.Preferences.Flush(); // The game may be killed at any moment.
    }

    private static Kept[] Read()
    {
        try { return JsonRecords.Read<Kept[]>(LocalStore.Preferences.GetString(Key, "[]")); }
        catch (JsonException) { return []; }
    }
}
