/*
 * Queues error texts as they are logged and hands out one per check, oldest first, so three errors
 * take three checks to report.
 */
namespace Tools;

/// <summary>The log must not contain errors.</summary>
public sealed class ErrorLogCheck : GameCheck, IDisposable
{
    private readonly Queue<string> errors = new(); // other threads add errors, too

    public ErrorLogCheck() => EngineLog.Written += OnLogged;
    /// <summary>
    /// Without this, the event would keep the instance alive and filling its queue.
    /// </summary>
    public void Dispose() => EngineLog.Written -= OnLogged;

    private void OnLogged(LogLevel level, string text)
    {
        if (level != LogLevel.Error) return;
        lock (errors) errors.Enqueue(text);
    }

    protected override string? Check(double now)
    {
        lock (errors) return errors.TryDequeue(out var error) ? error : null;
    }
}
