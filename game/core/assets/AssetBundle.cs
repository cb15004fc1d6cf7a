using System.IO.Compression;

namespace Orvane.Assets;

/// <summary>Files that were downloaded together, in one ZIP archive.</summary>
public sealed class AssetBundle(byte[] archive) : IDisposable
{
    private readonly ZipArchive files = new(new MemoryStream(archive));

    /// <summary>Returns null if the archive has no such file.</summary>
    public Stream? Open(string name) => files.GetEntry(name)?.Open();

    public void Dispose() => files.Dispose();
}
