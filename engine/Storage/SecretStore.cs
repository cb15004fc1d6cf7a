using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Engine;

/// <summary>
/// Passwords and tokens, by name: in a file that only the user can read, on Windows also locked by the system with the user's own key.
/// Nothing that it holds is ever written to the log.
/// </summary>
public sealed class SecretStore(string folder)
{
    private readonly string path = Path.Combine(folder, "secrets");

    /// <summary>Null when there is none of that name.</summary>
    public string? Get(string key) => Load().GetValueOrDefault(key);

    public void Set(string key, string value)
    {
        var secrets = Load();
        secrets[key] = value;
        Save(secrets);
    }

    public void Delete(string key)
    {
        var secrets = Load();
        if (secrets.Remove(key)) Save(secrets);
    }

    private Dictionary<string, string> Load()
    {
        if (!File.Exists(path)) return [];
        try
        {
            var content = File.ReadAllBytes(path);
            if (OperatingSystem.IsWindows()) content = ProtectedData.Unprotect(content, null, DataProtectionScope.CurrentUser);
            return JsonRecords.Read<Dictionary<string, string>>(Encoding.UTF8.GetString(content));
        }
        catch (Exception fault) when (fault is JsonException or CryptographicException or IOException or UnauthorizedAccessException)
        {
            WholeFile.SetAside(path, fault.GetType().Name); // The message might quote the content.
            return [];
        }
    }

    private void Save(Dictionary<string, string> secrets)
    {
        try
        {
            var content = Encoding.UTF8.GetBytes(JsonRecords.Write(secrets));
            if (OperatingSystem.IsWindows()) content = ProtectedData.Protect(content, null, DataProtectionScope.CurrentUser);
            WholeFile.Write(path, content, onlyForOwner: true);
        }
        catch (Exception fault) when (fault is CryptographicException or IOException or UnauthorizedAccessException)
        {
            EngineLog.Error($"The protected store can't be saved. {fault.Message}");
        }
    }
}
