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

    /// <summary>Without their password, users could never sign in to their account again.</summary>
    [Fact]
    public void A_password_from_an_earlier_version_is_kept_until_the_protected_store_can_be_written()
    {
        var secrets = Path.Combine(LocalStore.Folder, "secrets");
        Directory.CreateDirectory(secrets); // in place of the file
        LocalStore.Preferences.SetString("playerPrefsPassword", "hush");
        Assert.Equal("hush", Load());
        Assert.Equal("hush", LocalStore.Preferences.GetString("playerPrefsPassword"));

        Directory.Delete(secrets);
        LocalStore.MoveTo(LocalStore.Folder); // as after a restart
        Assert.Equal("hush", Load());
        Assert.Equal("hush", new SecretStore(LocalStore.Folder).Get("playerPrefsPassword"));
        Assert.False(LocalStore.Preferences.Has("playerPrefsPassword"));

        string Load()
        {
            var provider = Provider();
            world.RunFrame(0.02);
            return provider.playerPrefsPassword;
        }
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
