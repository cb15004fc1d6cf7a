using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Orvane.Assets;

public sealed class AssetBundleInfo(string UrlIn, int VersionIn)
{
    public AssetBundle? assetBundle;
    public int version = VersionIn;
    public string url = UrlIn;
}

/// <summary>Downloads bundles of files, each version once, and keeps them until they are unloaded. The game doesn't use it.</summary>
public static class AssetBundleManager
{
    private const float DownloadTimeout = 300;

    public static readonly Dictionary<string, AssetBundleInfo> AssetBundleInfos = [];

    public static AssetBundle? GetAssetBundle(string url, int version) =>
        AssetBundleInfos.GetValueOrDefault(Key(url, version))?.assetBundle;

    /// <summary>
    /// Routine that downloads a bundle. If it ends without an exception, <see cref="GetAssetBundle"/> returns the bundle.
    /// </summary>
    public static IEnumerator<Wait> DownloadAssetBundle(string url, int version)
    {
        var key = Key(url, version);
        if (AssetBundleInfos.ContainsKey(key))
        {
            yield return Wait.NextFrame;
            yield break;
        }

        var cachePath = LocalStore.CachePath(Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{version} {url}"))));
        var bundle = ReadCached(cachePath);
        if (bundle is null)
        {
            var download = World.Current.Web.Get(url, DownloadTimeout);
            try
            {
                yield return Wait.For(() => download.Done);
                if (download.Error is { } error) throw new IOException($"WWW download:{error}");
                bundle = new AssetBundle(download.Bytes); // throws if the data isn't a ZIP archive, so invalid data is never cached
                CacheBundle(cachePath, download.Bytes);
            }
            finally
            {
                download.Cancel();
            }
        }
        // If two routines have fetched the same bundle, the first one stays.
        if (!AssetBundleInfos.TryAdd(key, new AssetBundleInfo(url, version) { assetBundle = bundle })) bundle.Dispose();
    }

    /// <summary>Returns a bundle from the cache; null if there is none, or if its file can't be read.</summary>
    private static AssetBundle? ReadCached(string file)
    {
        try { return File.Exists(file) ? new AssetBundle(File.ReadAllBytes(file)) : null; }
        catch (Exception fault) when (fault is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"A cached bundle can't be read, and is downloaded again. {fault.Message}");
            return null;
        }
    }

    /// <summary>Caches a bundle on the disk. If that fails, the next run downloads it again.</summary>
    private static void CacheBundle(string file, byte[] bundle)
    {
        try { AtomicFile.Write(file, bundle); }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"A bundle isn't kept. {fault.Message}");
        }
    }

    /// <param name="url">Address from which the bundle was downloaded.</param>
    /// <param name="version">Version of the bundle.</param>
    /// <param name="allObjects">Has no effect.</param>
    public static void Unload(string url, int version, bool allObjects)
    {
        if (!AssetBundleInfos.Remove(Key(url, version), out var info)) return;
        info.assetBundle?.Dispose();
        info.assetBundle = null;
    }

    private static string Key(string url, int version) => $"{url}{version}";
}

/// <summary>Files that were downloaded together, in one ZIP archive.</summary>
public sealed class AssetBundle(byte[] archive) : IDisposable
{
    private readonly ZipArchive files = new(new MemoryStream(archive));

    /// <summary>Opens a file of the archive; null if there is no such file.</summary>
    public Stream? Open(string name) => files.GetEntry(name)?.Open();

    public void Dispose() => files.Dispose();
}
