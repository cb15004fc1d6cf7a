using System.Text.Json;

namespace Engine;

/// <summary>
/// A settings record that is written by hand as a JSON file, comments allowed. After the file was edited, <see cref="CheckForChanges"/>
/// writes the new numbers into the same <see cref="Value"/> and the records within it.
/// </summary>
public sealed class SettingsFile<T> where T : class, new()
{
    private readonly string path;
    private DateTime lastRead;

    public T Value { get; } = new();

    /// <param name="name">The file's name in content/settings, without its extension; a full path leads elsewhere.</param>
    public SettingsFile(string name)
    {
        path = Path.Combine(Resources.ContentFolder, "settings", name + ".json");
        CheckForChanges();
    }

    /// <summary>
    /// Reads the file again if it was edited; true when there are new values. A broken edit is logged and changes nothing.
    /// </summary>
    public bool CheckForChanges()
    {
        var written = File.GetLastWriteTimeUtc(path);
        if (written == lastRead) return false;
        lastRead = written;
        try
        {
            // Read into a new record first: a fault then spoils nothing, and a key that was taken out falls back to its default.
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
