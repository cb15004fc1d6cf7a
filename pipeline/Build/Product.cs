using System.Security.Cryptography;
using System.Text;

namespace Pipeline;

/// <summary>Something that the pipeline makes: a folder of files inside "built".</summary>
/// <param name="Settings">All that decides about the result besides the input files and the program.</param>
/// <param name="Make">Writes the files into a folder that it is given.</param>
public sealed record Product(string Name, string Settings, IReadOnlyList<string> Inputs, Action<string> Make)
{
    /// <summary>Two products with one key hold the same files.</summary>
    public string Key(string programKey)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes($"{programKey}\n{Name}\n{Settings}\n"));
        foreach (var file in Inputs) hash.AppendData(SHA256.HashData(File.ReadAllBytes(file)));
        return Convert.ToHexStringLower(hash.GetHashAndReset());
    }
}
