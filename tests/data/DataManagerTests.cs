using Engine;
using FumbleStar;
using Orvane.Data;
using Orvane.Monetization;

namespace Tests;

public sealed class DataManagerTests : IDisposable
{
    /// <summary>Back-end that connects if Serves is true.</summary>
    private sealed class FakeProvider : DataProvider
    {
        public bool Serves;
        public int Calls;

        public override bool Initialize()
        {
            Calls++;
            if (Serves) OnConnected.Invoke(this, new DataEventArgs("hello"));
            return Serves;
        }
    }

    private readonly World world = new();
    private readonly LogListener log = new();
    private readonly List<string> recorded = [];

    public DataManagerTests()
    {
        foreach (var scene in (string[])["Menu", "LoadMenu", "LoadMenuOffline", "Maintenance"]) world.Scenes.Register(scene, _ => { });
        DataManager.OnCurrencyChanged.Add(OnBalanceChanged);
        DataManager.OnRequestRelogin.Add(OnReloginRequested);
        DataManager.OnAdStart.Add(OnAdStarted);
    }

    public void Dispose()
    {
        DataManager.OnCurrencyChanged.Remove(OnBalanceChanged);
        DataManager.OnRequestRelogin.Remove(OnReloginRequested);
        DataManager.OnAdStart.Remove(OnAdStarted);
        DataManager.OnAdEnd.Remove(OnAdEnded);
        DataManager.OnNotificationAcknowledged.Remove(OnAcknowledged);
        log.Dispose();
        world.Dispose();
    }

    private void OnBalanceChanged() => recorded.Add("currency");
    private void OnReloginRequested() => recorded.Add("relogin");
    private void OnAdStarted(AdType type) => recorded.Add($"{type} starts");
    private void OnAdEnded(AdType type) => recorded.Add($"{type} ends");
    private void OnAcknowledged(int id) => recorded.Add($"acknowledged {id}");

    private static DataManager Manager(params bool[] serves)
    {
        var carrier = new SceneObject("Data");
        return carrier.AddComponent<DataManager>(manager =>
            manager.DataProviders = [.. serves.Select(answer => carrier.AddComponent<FakeProvider>(provider => provider.Serves = answer))]);
    }

    [Theory]
    [InlineData(new[] { true, true, true }, 1, "010")]
    [InlineData(new[] { true, false, true }, 2, "011")]
    [InlineData(new[] { true, false, false }, 3, "011")]
    [InlineData(new[] { true }, 1, "0")]
    public void The_first_data_provider_after_index_0_that_connects_is_used(bool[] serves, int index, string calls)
    {
        var manager = Manager(serves);
        world.RunFrame(0.02);
        Assert.Equal(calls, string.Concat(manager.DataProviders!.Select(provider => ((FakeProvider)provider).Calls)));
        Assert.Equal(index, manager.CurrentDataProviderIndex);
        Assert.Equal(index < serves.Length, manager.Connected);
        Assert.Equal(manager.DataProviders!.ElementAtOrDefault(index), manager.CurrentDataProvider);
        Assert.Equal(serves.Length == 1, log.Lines.Any(line => line.EndsWith("Attempting connection with no DataProviders configured!")));
    }

    [Fact]
    public void Provider_updates_are_forwarded_once_and_not_after_the_DataManager_is_destroyed()
    {
        var manager = Manager(false, true);
        world.RunFrame(0.02);
        manager.AttemptConnection();
        var lasting = manager.DataProviders![1];
        lasting.OnCurrencyChanged.Invoke();
        Assert.Equal(["currency"], recorded);

        manager.Destroy();
        world.RunFrame(0.02);
        lasting.OnCurrencyChanged.Invoke();
        Assert.Equal(["currency"], recorded);
    }

    [Fact]
    public void A_recreated_DataManager_has_the_games_own_data_providers()
    {
        Manager(false, true).Destroy();
        world.RunFrame(0.02);
        Assert.Contains(DataManager.Instance.DataProviders!, provider => provider is GameServerDataProvider);
    }

    [Fact]
    public void A_second_DataManager_is_destroyed_before_it_receives_events()
    {
        var first = Manager();
        var second = Manager();
        world.RunFrame(0.02);
        Assert.True(second.Destroyed);
        Assert.Same(first, DataManager.Instance);

        var ads = AdManager.Instance;
        ads.OnRewardAdRequested.Invoke((int)AdType.SpeedUp);
        ads.OnRewardAdCompleted.Invoke((int)AdType.FreeCash); // No OnAdEnd listener, so the advert stays current.
        DataManager.OnAdEnd.Add(OnAdEnded);
        ads.OnRewardAdCompleted.Invoke((int)AdType.FreeCash);
        ads.OnMidrollAdCompleted.Invoke();
        Assert.Equal(["SpeedUp starts", "SpeedUp ends", "None ends"], recorded);
    }

    [Fact]
    public void A_notification_is_acknowledged_once_and_recorded_only_if_that_was_sent()
    {
        var manager = Manager();
        manager.preventResendingNotificationAcknowledgements = true;
        DataManager.OnNotificationAcknowledged.Add(OnAcknowledged);
        // Without a UserNotificationManager there is no list, so both are sent.
        manager.UserNotificationManager_OnNotificationAcknowledged(12);
        manager.UserNotificationManager_OnNotificationAcknowledged(12);
        Assert.Equal(["acknowledged 12", "acknowledged 12"], recorded);

        recorded.Clear();
        var notifications = new SceneObject("Notifications").AddComponent<UserNotificationManager>();
        DataManager.OnNotificationAcknowledged.Remove(OnAcknowledged);
        manager.UserNotificationManager_OnNotificationAcknowledged(12);
        Assert.Empty(notifications.acknowledgedNotificationIds);

        DataManager.OnNotificationAcknowledged.Add(OnAcknowledged);
        manager.UserNotificationManager_OnNotificationAcknowledged(12);
        manager.UserNotificationManager_OnNotificationAcknowledged(12);
        manager.UserNotificationManager_OnNotificationAcknowledged(13);
        Assert.Equal(["acknowledged 12", "acknowledged 13"], recorded);
        Assert.Equal(1, log.Lines.Count(line => line.EndsWith(
            "{Data} [DataManager.UserNotificationManager_OnNotificationAcknowledged] "
            + "Notification Id: 12 has already been acknowledged. Skipping request...")));
    }

    [Theory]
    [InlineData("""{"maintenance":true,"server_url":"https://two/"}""", "Maintenance", "https://two/")]
    [InlineData("""{"maintenance":0}""", null, "")]
    [InlineData("<html>", null, "")]
    public void During_maintenance_the_game_does_not_connect_and_shows_the_maintenance_scene(string answer, string? scene, string serverURL)
    {
        using var server = new TestWebServer(() => answer);
        ServiceSettings.Current.remoteConfigAddress = server.Address;
        var manager = Manager(false, true);
        for (var i = 0; i < 6000 && !manager.Connected && world.Scenes.Loaded.Count == 0; i++)
        {
            Thread.Sleep(10);
            world.RunFrame(0.01);
        }
        Assert.Equal((scene is null, scene), (manager.Connected, world.Scenes.Loaded.SingleOrDefault()?.Name));
        Assert.Equal(serverURL, RemoteConfig.ServerURL);
    }

    [Theory]
    [InlineData(true, null, "LoadMenuOffline", "offline")]
    [InlineData(false, null, "LoadMenu", "online covered relogin")]
    [InlineData(false, "Menu", "Menu", "online covered relogin")]
    public void Going_offline_or_online_loads_the_matching_scene(bool offline, string? scene, string then, string events)
    {
        var manager = Manager();
        var panel = new SceneObject("Panel");
        panel.SetActive(false);
        new SceneObject("Blocker").AddComponent<BlockingPanelController>(blocker => blocker.panel = panel);
        panel.KeepAcrossScenes();
        if (scene is not null) world.Scenes.Load(scene);
        world.RunFrame(0.02);
        var before = world.Scenes.Loaded.SingleOrDefault();

        manager.OnGoneOffline.Add(gone => recorded.Add(gone ? "offline" : "online"));
        manager.GoOffline(offline);
        if (panel.ActiveSelf) recorded.Insert(1, "covered");
        world.RunFrame(0.02);
        Assert.Equal(events, string.Join(' ', recorded));
        Assert.Equal((offline, then), (manager.OfflineMode, world.Scenes.Loaded.Single().Name));
        Assert.Equal(scene == then, before == world.Scenes.Loaded.Single());

        CurrentUser.Instance.ChangeUser(new User());
        Assert.Equal(!offline, panel.ActiveSelf);
        world.RunFrame(0.02);
        Assert.False(panel.ActiveSelf);
    }

    [Fact]
    public void The_blocking_panel_closes_when_the_server_does_not_answer()
    {
        var (manager, blocker) = (Manager(), BlockingPanelController.Instance);
        Action[] endings =
        [
            () => manager.Handle_OnConnectionFailed(this, new DataEventArgs()),
            () => manager.GoOffline(true),
            () => { for (var i = 0; i < 310; i++) world.RunFrame(0.1); },
        ];
        foreach (var ends in endings)
        {
            blocker.ShowPanel();
            Assert.True(blocker.panel!.ActiveSelf);
            ends();
            Assert.False(blocker.panel.ActiveSelf);
        }
    }

    [Fact]
    public void A_suspended_match_resumes_when_the_server_is_back()
    {
        var manager = Manager();
        var match = new SceneObject("Match").AddComponent<LevelController>();
        match.SuspendApp();
        manager.GoOffline(false);
        world.RunFrame(0.02);
        Assert.Equal(match.levelSetting.defaultTimescale, world.Clock.Scale);
        Assert.Empty(recorded);
        Assert.Empty(world.Scenes.Loaded);
    }
}
