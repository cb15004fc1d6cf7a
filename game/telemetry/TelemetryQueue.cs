namespace FumbleStar;

/// <summary>
/// Holds what might be told of a player until he has said whether it may: a yes lets it go on, a no forgets it.
/// </summary>
internal sealed class TelemetryQueue(TelemetrySender sender)
{
    private const int Most = 200; // that wait for an answer; the oldest go first

    private readonly Queue<string> waiting = new();
    private int answer;

    public bool IsOpen => answer == PrivacyPopupController.Allowed;

    public void Add(TelemetryRecord record)
    {
        if (answer == PrivacyPopupController.Refused) return;
        waiting.Enqueue(JsonRecords.Write(record));
        if (waiting.Count > Most) waiting.Dequeue();
        Settle();
    }

    /// <param name="targetedAds">What <see cref="User.TargetedAds"/> says.</param>
    public void Decide(int targetedAds)
    {
        answer = targetedAds;
        Settle();
    }

    private void Settle()
    {
        if (answer == PrivacyPopupController.Refused)
        {
            waiting.Clear();
            sender.Forget();
        }
        while (IsOpen && waiting.TryDequeue(out var record))
        {
            if (AnalyticsManager.ShowRecords) EngineLog.Message($"Telemetry: {record}");
            sender.Send(record);
        }
    }
}
