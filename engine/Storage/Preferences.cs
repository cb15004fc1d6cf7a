using System.Buffers;
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Engine;

/// <summary>
/// Small values that outlive the program, by name. Kept in memory, written by <see cref="Flush"/> and at the program's end
/// into one JSON file that a person can read and mend. A value read as another type than it was written gives the fallback.
/// </summary>
public sealed class Preferences : IDisposable
{
    private readonly string path;
    private readonly SortedDictionary<string, object> values = new(StringComparer.Ordinal);
    private readonly Lock writing = new(); // The program's end comes on a thread of its own, and may come while values change.
    private bool changed;

    /// <param name="folder">Where the file lies, normally <see cref="UserFolder.Of"/> the program.</param>
    public Preferences(string folder)
    {
        path = Path.Combine(folder, "preferences.json");
        Load();
        AppDomain.CurrentDomain.ProcessExit += OnProgramEnds;
    }

    public int GetInt(string key, int fallback = 0) => Get(key, fallback);
    public float GetFloat(string key, float fallback = 0) => Get(key, fallback);
    public string GetString(string key, string fallback = "") => Get(key, fallback);

    public void SetInt(string key, int value) => Set(key, value);

    public void SetFloat(string key, float value)
    {
        if (!float.IsFinite(value)) throw new ArgumentException($"The preference '{key}' can't be {value}.");
        Set(key, value);
    }

    public void SetString(string key, string value) => Set(key, value);

    public bool Has(string key) => values.ContainsKey(key);

    public void Delete(string key)
    {
        lock (writing) changed |= values.Remove(key);
    }

    public void DeleteAll()
    {
        lock (writing)
        {
            changed |= values.Count > 0;
            values.Clear();
        }
    }

    /// <summary>Writes what has changed. When it returns, the values are on the disk.</summary>
    public void Flush()
    {
        lock (writing)
        {
            if (!changed) return;
            try
            {
                WholeFile.Write(path, ToJson());
                changed = false;
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                EngineLog.Error($"The preferences can't be saved. {fault.Message}");
            }
        }
    }

    public void Dispose()
    {
        AppDomain.CurrentDomain.ProcessExit -= OnProgramEnds;
        Flush();
    }

    private void OnProgramEnds(object? sender, EventArgs e) => Flush();

    private T Get<T>(string key, T fallback) => values.TryGetValue(key, out var value) && value is T typed ? typed : fallback;

    private void Set(string key, object value)
    {
        lock (writing)
        {
            if (values.TryGetValue(key, out var held) && held.Equals(value)) return;
            values[key] = value;
            changed = true;
        }
    }

    private void Load()
    {
        if (!File.Exists(path)) return;
        try
        {
            using var json = JsonDocument.Parse(File.ReadAllText(path));
            foreach (var entry in json.RootElement.EnumerateObject()) values[entry.Name] = FromJson(entry.Value);
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException or FormatException or IOException or UnauthorizedAccessException)
        {
            values.Clear();
            WholeFile.SetAside(path, fault.Message);
        }
    }

    /// <summary>A number with a point or an exponent is a float, any other an int.</summary>
    private static object FromJson(JsonElement value)
    {
        if (value.ValueKind != JsonValueKind.Number) return value.GetString() ?? throw new FormatException("A preference is null.");
        if (!value.GetRawText().AsSpan().ContainsAny('.', 'e', 'E')) return value.GetInt32();
        return value.GetSingle() is var number && float.IsFinite(number) ? number : throw new FormatException("A preference is too large.");
    }

    private ReadOnlySpan<byte> ToJson()
    {
        var text = new ArrayBufferWriter<byte>();
        using var json = new Utf8JsonWriter(text, new JsonWriterOptions { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping });
        json.WriteStartObject();
        foreach (var (key, value) in values)
        {
            json.WritePropertyName(key);
            if (value is string words) json.WriteStringValue(words);
            else if (value is int whole) json.WriteNumberValue(whole);
            else json.WriteRawValue(WithPoint((float)value));
        }
        json.WriteEndObject();
        json.Flush();
        return text.WrittenSpan;
    }

    private static string WithPoint(float value)
    {
        var digits = value.ToString("R", CultureInfo.InvariantCulture);
        return digits.AsSpan().ContainsAny('.', 'E') ? digits : digits + ".0";
    }
}
