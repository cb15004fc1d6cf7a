using System.Text.Json;

namespace Orvane.Settings;

/// <summary>
/// Values that scenes pass on to later scenes, such as the next match or the state of the menus. Each type of value has keys of its own,
/// listed in <see cref="FS2Settings"/>. Values are lost when the program ends, unless they are saved to a file.
/// </summary>
public sealed class GameSettings : Singleton<GameSettings>
{
    public Dictionary<string, bool> Bools = [];
    public Dictionary<string, int> Ints = [];
    public Dictionary<string, float> Floats = [];
    public Dictionary<string, string?> Strings = [];
    public Dictionary<string, Vector2> Vector2s = [];
    public Dictionary<string, Vector3> Vector3s = [];
    [JsonIgnore] public Dictionary<string, object?> Records = [];
    [JsonIgnore] public Dictionary<string, Template?> Templates = [];

    protected override void OnCreated() => Object.Name = nameof(GameSettings);

    public void SetBool(string key, bool value) => Bools[key] = value;
    public void SetInt(string key, int value) => Ints[key] = value;
    public void SetFloat(string key, float value) => Floats[key] = value;
    public void SetString(string key, string? value) => Strings[key] = value;
    public void SetVector2(string key, Vector2 value) => Vector2s[key] = value;
    public void SetVector3(string key, Vector3 value) => Vector3s[key] = value;
    public void SetRecord(string key, object? value) => Records[key] = value;
    public void SetTemplate(string key, Template? value) => Templates[key] = value;

    /// <summary>
    /// Returns the value of a key. Throws an exception if the key was never set, so check <see cref="Bools"/> first if that is possible.
    /// </summary>
    public bool GetBool(string key) => Bools[key];

    /// <summary>Returns the value of a key; −1 if the key was never set.</summary>
    public int GetInt(string key) => Ints.GetValueOrDefault(key, -1);

    /// <summary>Returns the value of a key; −1 if the key was never set.</summary>
    public float GetFloat(string key) => Floats.GetValueOrDefault(key, -1);

    public string? GetString(string key) => Strings.GetValueOrDefault(key);
    public Vector2 GetVector2(string key) => Vector2s.GetValueOrDefault(key);
    public Vector3 GetVector3(string key) => Vector3s.GetValueOrDefault(key);

    /// <summary>Returns the record of a key; null if the key was never set, or holds another type of record.</summary>
    public T? GetRecord<T>(string key) where T : class => Records.GetValueOrDefault(key) as T;

    public Template? GetTemplate(string key) => Templates.GetValueOrDefault(key);

    // --- Serialisation of all plain values, without records and templates ---

    public string Serialize() => JsonRecords.Write(this);

    /// <summary>Reads the values from a text that <see cref="Serialize"/> has returned. Returns false if the text is invalid.</summary>
    public bool Deserialize(string text)
    {
        try
        {
            JsonRecords.Read(text, this);
            return true;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    public bool Save(string path)
    {
        try
        {
            File.WriteAllText(path, Serialize());
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public bool Load(string path)
    {
        try
        {
            return Deserialize(File.ReadAllText(path));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
