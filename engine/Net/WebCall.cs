using System.Text;

namespace Engine;

/// <summary>
/// A request to a server and, once <see cref="Done"/> is true, the answer. <see cref="WebRequests"/> creates it. The answer is set on the
/// main thread, so a routine can wait until the request is done and then read the answer.
/// </summary>
public sealed class WebCall
{
    private const int Waiting = 0, Sent = 1, TakenBack = 2;

    private readonly CancellationTokenSource cancellation = new();
    private string? text;
    private int state = Waiting;

    internal WebCall(string url, int number) => (Url, Number) = (url, number);

    /// <summary>Number of the request, in the order in which requests were made.</summary>
    internal int Number { get; }

    public string Url { get; }
    public bool Done { get; private set; }

    /// <summary>
    /// Why the request failed; null if it didn't. An HTTP error reads "503 Service Unavailable", and <see cref="Text"/> has its body.
    /// </summary>
    public string? Error { get; private set; }

    /// <summary>The HTTP status code; 0 if no answer arrived.</summary>
    public int StatusCode { get; private set; }

    public byte[] Bytes { get; private set; } = [];

    /// <summary>The answer as text, without a byte order mark.</summary>
    public string Text => text ??= new StreamReader(new MemoryStream(Bytes), Encoding.UTF8).ReadToEnd();

    internal CancellationToken Cancelled => cancellation.Token;

    /// <summary>Ends the request with an error, unless it is done.</summary>
    public void Cancel()
    {
        if (Done) return;
        cancellation.Cancel();
        Finish(new WebAnswer(0, [], "Cancelled"));
    }

    /// <summary>Cancels the request if it hasn't been sent yet.</summary>
    public void CancelUnsent()
    {
        if (Interlocked.CompareExchange(ref state, TakenBack, Waiting) == Waiting) Cancel();
    }

    /// <summary>Marks the request as sent. Returns false if it was cancelled before.</summary>
    internal bool TryMarkSent() => Interlocked.CompareExchange(ref state, Sent, Waiting) == Waiting;

    internal void Finish(WebAnswer answer)
    {
        if (Done) return;
        (StatusCode, Bytes, Error) = answer;
        text = null;
        Done = true;
    }
}

internal sealed record WebAnswer(int StatusCode, byte[] Bytes, string? Error);
