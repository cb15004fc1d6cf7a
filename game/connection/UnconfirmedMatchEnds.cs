using System.Text.Json;

namespace FumbleStar;

/// <summary>
/// Results of matches and kicking games that the server hasn't confirmed yet. The form fields of each request are stored, so that users are
/// paid even if they quit the game while the server can't be reached.
/// </summary>
internal static class UnconfirmedMatchEnds
{
    private const string Key = "UntoldMatches"; // key in the preferences
    private const int MaxCount = 10;

    public static List<string[]> All
    {
        get
        {
            try { return LocalStore.Preferences.GetString(Key) is { Length: > 0 } text ? JsonRecords.Read<List<string[]>>(text) : []; }
            catch (JsonException) { return []; }
        }
    }

    /// <summary>True if the server hasn't confirmed the user's result in this kicking game yet.</summary>
    public static bool HasKickingGame(int user, int game) =>
        All.Exists(fields => fields is [_, var sender, _, var kind, _, var ended, ..]
            && (sender, kind, ended) == ($"{user}", $"{(int)EventID.MiniGame_End}", $"{game}"));

    public static void Add(string[] fields) => Save([.. All.TakeLast(MaxCount - 1), fields]);

    public static void Remove(string[] fields) => Save([.. All.Where(other => !other.SequenceEqual(fields))]);

    public static void Forget() => Save([]);

    private static void Save(List<string[]> ends)
    {
        if (ends.Count == 0) LocalStore.Preferences.Delete(Key);
        else LocalStore.Preferences.SetString(Key, JsonRecords.Write(ends));
        LocalStore.Preferences.Flush();
    }
}
