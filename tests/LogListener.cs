using Engine;

namespace Tests;

/// <summary>Collects the lines of the log until it is disposed.</summary>
internal sealed class LogListener : IDisposable
{
    private readonly List<string> lines = [];

    public LogListener() => EngineLog.Written += OnWritten;
    public void Dispose() => EngineLog.Written -= OnWritten;

    public IReadOnlyList<string> Lines => lines;
    public IEnumerable<string> Errors => lines.Where(static line => line.StartsWith($"{LogLevel.Error}:", StringComparison.Ordinal));

    private void OnWritten(LogLevel level, string text) => lines.Add($"{level}: {text}");
}
