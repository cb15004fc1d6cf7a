using System.IO.Compression;
using System.Net;
using Engine;
using FumbleStar;
using Orvane.Assets;

namespace Tests;

public sealed class AssetBundleTests : IDisposable
{
    private readonly World world = new();
    private readonly TestWebServer server;
    private readonly string url;
    private Action<HttpListenerResponse> answer = _ => { };

    public AssetBundleTests()
    {
        server = new TestWebServer(call =>
        {
            answer(call.Response);
            return Task.CompletedTask;
        });
        url = $"{server.Address}{Guid.NewGuid()}";
    }

    public void Dispose()
    {
        AssetBundleManager.Unload(url, 1, allObjects: true);
        server.Dispose();
        world.Dispose();
    }

    private AssetBundle? Fetch()
    {
        var routine = world.Routines.Start(AssetBundleManager.DownloadAssetBundle(url, 1));
        for (var i = 0; i < 6000 && !routine.Done; i++)
        {
            world.RunFrame(0.02);
            if (!routine.Done) Thread.Sleep(10);
        }
        Assert.True(routine.Done);
        return AssetBundleManager.GetAssetBundle(url, 1);
    }

    private static void SendBundle(HttpListenerResponse response)
    {
        using var archive = new ZipArchive(response.OutputStream, ZipArchiveMode.Create);
        using var file = new StreamWriter(archive.CreateEntry("hello.txt").Open());
        file.Write("hello");
    }

    [Fact]
    public void An_asset_bundle_is_downloaded_once()
    {
        answer = SendBundle;
        Assert.Equal("hello", new StreamReader(Fetch()!.Open("hello.txt")!).ReadToEnd());
        AssetBundleManager.Unload(url, 1, allObjects: true);
        Assert.Null(AssetBundleManager.GetAssetBundle(url, 1));

        answer = response => response.StatusCode = 404;
        Assert.NotNull(Fetch()); // from the cache on disk
    }

    [Fact]
    public void A_damaged_asset_bundle_in_the_cache_is_downloaded_again()
    {
        answer = SendBundle;
        Fetch();
        AssetBundleManager.Unload(url, 1, allObjects: true);
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(LocalStore.CachePath("any"))!)) File.WriteAllText(file, "damaged");
        Assert.NotNull(Fetch());
    }

    [Fact]
    public void A_missing_or_invalid_asset_bundle_is_reported_and_loads_as_null()
    {
        using var log = new LogListener();
        answer = response => response.StatusCode = 404;
        Assert.Null(Fetch());
        answer = response => response.OutputStream.Write("no archive"u8);
        Assert.Null(Fetch());
        Assert.Contains("WWW download:404 Not Found", log.Lines[0]);
        Assert.Equal(2, log.Lines.Count);
    }
}
