namespace FumbleStar;

/// <summary>
/// Holds telemetry back until the user has answered the question for consent. A yes sends the records, a no deletes them.
/// </summary>
internal sealed class TelemetryQueue(TelemetrySender sender)
{
    private const int Capacity = 200; // records that can wait for the user's answer; if there are more, the oldest are dropped

    private readonly Queue<string> waiting = new();
    private int answer;

    public bool IsOpen => answer == PrivacyPopupController.Allowed;

    public void Add(TelemetryRecord record)
    {
        if (answer == PrivacyPopupController.Refused) return;
        waiting.Enqueue(JsonRecords.Write(record));
        if (waiting.Count > Capacity) waiting.Dequeue();
        SendOrDelete();
    }

    /// <param name="targetedAds">Whether the user allows targeted adverts: a value of <see cref="User.TargetedAds"/>.</param>
    public void Decide(int targetedAds)
    {
        answer = targetedAds;
        SendOrDelete();
    }

    private void SendOrDelete()
    {
        if (answer == PrivacyPopupController.Refused)
        {
            waiting.Clear();
            sender.DeleteUnsent();
        }
        while (IsOpen && waiting.TryDequeue(out var record))
        {
            if (AnalyticsManager.ShowRecords) EngineLog.Message($"Telemetry: {record}");
            sender.Send(record);
        }
    }
}
