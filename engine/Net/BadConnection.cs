namespace Engine;

/// <summary>Simulates a bad connection to all servers, to test how the game copes with it.</summary>
/// <param name="now">Returns the current time in seconds.</param>
public sealed class BadConnection(Func<double> now)
{
    private readonly Queue<(double At, Action Send)> delayed = new();

    /// <summary>Seconds by which each request is delayed.</summary>
    public double Delay { get; set; }

    /// <summary>True if servers get all requests, but their answers are lost.</summary>
    public bool DropsAnswers { get; set; }

    /// <summary>Number of delayed requests that have not been sent yet.</summary>
    public int PendingCount => delayed.Count;

    internal void SendDelayed(Action send)
    {
        if (Delay > 0 || delayed.Count > 0) delayed.Enqueue((now() + Delay, send));
        else send();
    }

    internal void SendDue()
    {
        while (delayed.TryPeek(out var next) && next.At <= now()) delayed.Dequeue().Send();
    }
}
