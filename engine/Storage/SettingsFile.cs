using System.Text.Json;

namespace Engine;

/// <summary>
/// Tuning values from a JSON file, which may have comments. While the game runs, <see cref="CheckForChanges"/> copies edited values into
/// the same record, so other classes can keep references to <see cref="Value"/> and the records in it.
/// </summary>
public sealed class SettingsFile<T> where T : class, new()
{
    private readonly string path;
    private DateTime lastRead;

    public T Value { get; } = new();

    /// <param name="name">Name of the file in content/settings, or a full path, without ".json".</param>
    public SettingsFile(string name)
    {
        path = Path.Combine(Resources.ContentFolder, "settings", name + ".json");
        CheckForChanges();
    }

    /// <summary>
    /// Reads the file again if it was edited, and returns true in that case. An invalid file is logged and changes nothing.
    /// </summary>
    public bool CheckForChanges()
    {
        var written = File.GetLastWriteTimeUtc(path);
        if (written == lastRead) return false;
        lastRead = written;
        try
        {
            // A new record is read first: an invalid file then changes nothing, and removed keys get their defaults.
            var edited = JsonRecords.Read<T>(File.ReadAllText(path), handWritten: true);
            JsonRecords.Read(JsonRecords.Write(edited), Value);
            return true;
        }
        catch (Exception fault) when (fault is JsonException or IOException or UnauthorizedAccessException)
        {
            EngineLog.Error($"The settings {path} can't be read. {fault.Message}");
            return false;
        }
    }
}
