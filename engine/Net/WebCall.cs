using System.Text;

namespace Engine;

/// <summary>
/// One request to a server and, once it is <see cref="Done"/>, its answer. Made by <see cref="WebRequests"/>;
/// changes only on the main thread, so a routine can wait until it is done and then read it.
/// </summary>
public sealed class WebCall
{
    private const int Waiting = 0, Sent = 1, TakenBack = 2;

    private readonly CancellationTokenSource cancellation = new();
    private string? text;
    private int state = Waiting;

    internal WebCall(string url, int number) => (Url, Number) = (url, number);

    /// <summary>Numbers the requests in the order in which they were made.</summary>
    internal int Number { get; }

    public string Url { get; }
    public bool Done { get; private set; }

    /// <summary>Null after a success. A refusal reads like "503 Service Unavailable"; its text and bytes are there all the same.</summary>
    public string? Error { get; private set; }

    /// <summary>Zero when no answer came.</summary>
    public int StatusCode { get; private set; }

    public byte[] Bytes { get; private set; } = [];

    /// <summary>The answer as text, without a byte order mark.</summary>
    public string Text => text ??= new StreamReader(new MemoryStream(Bytes), Encoding.UTF8).ReadToEnd();

    internal CancellationToken Cancelled => cancellation.Token;

    /// <summary>Ends the request at once with an error, unless it is done.</summary>
    public void Cancel()
    {
        if (Done) return;
        cancellation.Cancel();
        Finish(new WebAnswer(0, [], "Cancelled"));
    }

    /// <summary>Cancels the request if it still waits behind others. One that has been sent goes on.</summary>
    public void CancelUnsent()
    {
        if (Interlocked.CompareExchange(ref state, TakenBack, Waiting) == Waiting) Cancel();
    }

    /// <summary>Marks the request as sent; false if it was taken back before.</summary>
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
