using System.Security.Cryptography;
using System.Text;
using SkiaSharp;
using Svg.Skia;

namespace Pipeline;

/// <summary>A folder of files in "built" that the pipeline makes in one step.</summary>
/// <param name="Settings">Settings that affect the result, besides the inputs.</param>
/// <param name="Inputs">Files from which the output is made, and source files whose code affects it.</param>
/// <param name="Make">Writes the files into the given folder.</param>
public sealed record BuildOutput(string Name, string Settings, IReadOnlyList<string> Inputs, Action<string> Make)
{
    private static readonly string Painter = $"{typeof(SKSurface).Assembly.FullName} {typeof(SKSvg).Assembly.FullName}";

    /// <summary>Hash of everything that affects the result: outputs with equal keys have equal files.</summary>
    public string Key()
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes($"{Painter}\n{Name}\n{Settings}\n"));
        foreach (var file in Inputs) hash.AppendData(SHA256.HashData(File.ReadAllBytes(file)));
        return Convert.ToHexStringLower(hash.GetHashAndReset());
    }
}
