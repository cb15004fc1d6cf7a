using Engine;
using FumbleStar;

namespace Tests;

public sealed class DataProviderTests : IDisposable
{
    private readonly World world = new();
    private readonly LogListener log = new();

    public void Dispose()
    {
        log.Dispose();
        world.Dispose();
    }

    private static PlayerPrefsDataProvider Provider() =>
        new SceneObject("Data").AddComponent<PlayerPrefsDataProvider>(provider => provider.DebuggingBase = true);

    [Theory]
    [InlineData(null, "new")]
    [InlineData("old", null)]
    [InlineData("old", "new")]
    public void A_password_is_in_the_protected_store_and_nowhere_else(string? fromEarlierVersion, string? saved)
    {
        if (fromEarlierVersion is not null) LocalStore.Preferences.SetString("playerPrefsPassword", $"hush-{fromEarlierVersion}");
        LocalStore.Preferences.Flush();
        var provider = Provider();
        if (saved is not null) provider.SaveToPrefs("playerPrefsPassword", $"hush-{saved}");
        provider.SaveToPrefs("playerPrefsDisplayName", "Zoë");
        world.RunFrame(0.02);

        Assert.Equal(($"hush-{saved ?? fromEarlierVersion}", "Zoë"), (provider.playerPrefsPassword, provider.playerPrefsDisplayName));
        Assert.Equal(provider.playerPrefsPassword, LocalStore.Secrets.Get("playerPrefsPassword"));
        Assert.DoesNotContain("hush", File.ReadAllText(Path.Combine(LocalStore.Folder, "preferences.json")));
        Assert.DoesNotContain("hush", JsonRecords.Write(new User { Password = provider.playerPrefsPassword }));
        Assert.Contains(log.Lines, line => line.EndsWith("playerPrefsDisplayName: Zoë"));
        Assert.DoesNotContain(log.Lines, line => line.Contains("hush"));
    }

    [Fact]
    public void A_device_keeps_its_id()
    {
        var forced = Provider();
        forced.overrideDeviceID = "forced";
        forced.GetDeviceID();
        Assert.Equal("forced", forced.deviceID);
        Assert.False(LocalStore.Preferences.Has("playerPrefsDeviceID"));

        var first = Provider();
        first.GetDeviceID();
        Assert.NotEqual("", first.deviceID);
        var next = Provider();
        next.GetPlayerPrefsID();
        next.GetDeviceID();
        Assert.Equal(first.deviceID, next.deviceID);
    }
}
