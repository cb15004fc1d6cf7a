using System.IO.Compression;

namespace Orvane.Assets;

/// <summary>Files that came over the network together, in one archive.</summary>
public sealed class AssetBundle(byte[] archive) : IDisposable
{
    private readonly ZipArchive files = new(new MemoryStream(archive));

    /// <summary>Null for a file that it does not hold.</summary>
    public Stream? Open(string name) => files.GetEntry(name)?.Open();

    public void Dispose() => files.Dispose();
}
