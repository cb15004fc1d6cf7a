using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace FumbleStar;

/// <summary>
/// Posts telemetry records in batches to the developers' server. Each batch is signed with a secret, which differs between development,
/// staging and production builds. Unsent records are saved when the game ends. If no address is set, new records are dropped.
/// </summary>
internal sealed class TelemetrySender : Component
{
    private const string Key = "UnsentTelemetry"; // key in the preferences
    private const int MaxUnsent = 1000, BatchSize = 50;
    private const float SendInterval = 10, RetryDelay = 120; // real seconds between two requests, and after a failed one

    private readonly List<string> unsent = [];
    private Routine? sending;

    private static string Address => ServiceSettings.Current.telemetryAddress;

    protected override void OnWake()
    {
        try { unsent.AddRange(JsonRecords.Read<string[]>(LocalStore.Preferences.GetString(Key, "[]"))); }
        catch (JsonException) { } // unreadable records are lost
    }

    public void Send(string record)
    {
        if (Address == "") return;
        unsent.Add(record);
        if (unsent.Count > MaxUnsent) unsent.RemoveAt(0);
        StartUnlessRunning(ref sending, SendAll());
    }

    /// <summary>Deletes the unsent records, including those in the preferences.</summary>
    public void DeleteUnsent()
    {
        unsent.Clear();
        LocalStore.Preferences.Delete(Key);
    }

    private IEnumerator<Wait> SendAll()
    {
        while (unsent.Count > 0)
        {
            yield return Wait.RealSeconds(SendInterval);
            var batch = unsent.Take(BatchSize).ToArray();
            var text = $"[{string.Join(',', batch)}]";
            var keys = ServiceSettings.Current.telemetryKeys.GetValueOrDefault($"{BuildSettings.Target}") ?? new TelemetryKeys();
            var call = World.Web.Post(Address, ["game", keys.game, "records", text, "signature", Sign(text, keys.secret)]);
            yield return Wait.For(() => call.Done);
            // Errors from 400 to 499 mean that the server refuses these records, so they aren't sent again.
            // Only 408 (timeout) and 429 (too many requests) are temporary.
            var isRefused = call.StatusCode is >= 400 and < 500 and not (408 or 429);
            // Records are compared by reference, as a newer record can equal one that was sent.
            if (call.Error is null || isRefused)
                unsent.RemoveAll(record => batch.Contains(record, ReferenceEqualityComparer.Instance));
            if (call.Error is null) continue;
            EngineLog.Warning($"Telemetry did not arrive. {call.Error}");
            yield return Wait.RealSeconds(RetryDelay);
        }
    }

    private static string Sign(string text, string secret)
    {
        var hash = HMACSHA256.HashData(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes(text));
        return Convert.ToHexStringLower(hash);
    }

    protected override void OnApplicationQuit()
    {
        if (unsent.Count > 0) LocalStore.Preferences.SetString(Key, JsonRecords.Write(unsent));
        else LocalStore.Preferences.Delete(Key);
    }
}
