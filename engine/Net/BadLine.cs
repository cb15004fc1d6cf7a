namespace Engine;

/// <summary>A bad connection to all servers, for runs that find out how the game bears it.</summary>
/// <param name="now">The world's time, in seconds.</param>
public sealed class BadLine(Func<double> now)
{
    private readonly Queue<(double At, Action Send)> late = new();

    /// <summary>So many seconds pass before a request leaves.</summary>
    public double Lateness { get; set; }

    /// <summary>Servers hear everything, but their answers get lost on the way back.</summary>
    public bool LosesAnswers { get; set; }

    /// <summary>So many requests haven't left yet.</summary>
    public int Waiting => late.Count;

    internal void Take(Action send)
    {
        if (Lateness > 0 || late.Count > 0) late.Enqueue((now() + Lateness, send));
        else send();
    }

    internal void SendDue()
    {
        while (late.TryPeek(out var next) && next.At <= now()) late.Dequeue().Send();
    }
}
