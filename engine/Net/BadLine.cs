namespace Engine;

/// <summary>Simulates a bad connection to all servers, to test how the game copes with it.</summary>
/// <param name="now">The world's time, in seconds.</param>
public sealed class BadLine(Func<double> now)
{
    private readonly Queue<(double At, Action Send)> delayed = new();

    /// <summary>Seconds before a request is sent.</summary>
    public double Lateness { get; set; }

    /// <summary>True if servers get all requests, but their answers are lost.</summary>
    public bool LosesAnswers { get; set; }

    /// <summary>Number of requests that have not been sent yet.</summary>
    public int Waiting => delayed.Count;

    internal void Take(Action send)
    {
        if (Lateness > 0 || delayed.Count > 0) delayed.Enqueue((now() + Lateness, send));
        else send();
    }

    internal void SendDue()
    {
        while (delayed.TryPeek(out var next) && next.At <= now()) delayed.Dequeue().Send();
    }
}
