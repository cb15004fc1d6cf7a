using System.Net;
using System.Security.Cryptography;
using System.Text;
using Engine;
using FumbleStar;
using Orvane.Data;

namespace Tests;

/// <summary>Telemetry is complete if the user allows it, and is never sent otherwise.</summary>
public sealed class TelemetryTests : GameWithServerFixture
{
    private const string Secret = "not-for-the-log";

    public TelemetryTests()
    {
        AnalyticsManager.ShowRecords = true;
        World.Scenes.Load(SceneNames.Menu);
        Frames(1.5);
    }

    public override void Dispose()
    {
        base.Dispose();
        AnalyticsManager.ShowRecords = false;
    }

    private static void PlayMatch()
    {
        DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
        DataManager.Instance.CurrentGame_OnCurrentMatchEnded(1, new TeamMatchStats { Touchdowns = new(3, 1) });
    }

    private string[] RecordedEvents =>
        [.. Log.Lines.Where(static line => line.Contains("Telemetry: {")).Select(static line => line.Split('"')[3])];

    [Fact]
    public void Telemetry_is_held_back_until_consent_and_stops_when_it_is_withdrawn()
    {
        PlayMatch();
        Assert.Empty(RecordedEvents);
        PrivacyPopupController.SetTargetedAds(true);
        Assert.Equal(["SessionStart", "StartUp", "MatchStart", "MatchEnd", "Consent"], RecordedEvents);
        PrivacyPopupController.SetTargetedAds(false);
        PlayMatch();
        Frames(1);
        Assert.Equal(5, RecordedEvents.Length);
    }

    [Fact]
    public void Refusing_consent_discards_the_telemetry_held_back()
    {
        PlayMatch();
        PrivacyPopupController.SetTargetedAds(false);
        PrivacyPopupController.SetTargetedAds(true);
        Assert.Equal(["Consent"], RecordedEvents);
    }

    [Fact]
    public void Telemetry_records_a_pack_with_the_contents_that_the_server_sent()
    {
        PrivacyPopupController.SetTargetedAds(true);
        AnalyticsManager.Instance.ChestUnlockPurchased(chestId: 2, skipCost: 10);
        ChestController.instance!.DataManager_OnChestOpened([]);
        Assert.DoesNotContain("Pack", RecordedEvents);
        var jersey = ItemCollection.Instance.Jerseys[0].ShortCode;
        DataManager.Instance.CurrentDataProvider!.OnChestOpened.Invoke(
            [new UserChestItem { ChestId = 2, ItemType = (int)Bundle.BundleItemType.Jersey, ShortCode = jersey, Quantity = 3 }]);
        var record = Log.Lines.Single(static line => line.Contains("\"Pack\"") && line.Contains("skip_timer"));
        Assert.Contains($"Jersey {jersey} x3", record);
    }

    /// <summary>
    /// If the game is closed before a gift was unpacked, the server announces the gift again. It must be recorded only once.
    /// </summary>
    [Fact]
    public void Telemetry_records_a_daily_gift_when_it_has_been_unpacked()
    {
        PrivacyPopupController.SetTargetedAds(true);
        var gift = $"0,0,0,2,1,{ItemCollection.Instance.Players[0].Id},{(int)Bundle.BundleItemType.Player}";
        DailyRewardController.OnRewardClaimed(new UserNotification { Data = gift });
        Frames(2);
        Assert.DoesNotContain("ItemFlow", RecordedEvents);
        Unpack();
        Assert.Single(RecordedEvents, "ItemFlow");
    }

    /// <summary>This includes events from before the telemetry server was reachable, and from an earlier run of the game.</summary>
    [Theory]
    [InlineData(HttpStatusCode.ServiceUnavailable)]
    [InlineData(HttpStatusCode.TooManyRequests)]
    public void All_telemetry_arrives_once_and_signed(HttpStatusCode firstAnswer)
    {
        var away = true;
        List<(string Records, string Signature)> letters = [];
        using var makers = new TestWebServer(async call =>
        {
            if (away) call.Response.StatusCode = (int)firstAnswer;
            var form = await new StreamReader(call.Request.InputStream).ReadToEndAsync();
            var fields = form.Split('&')
                .Select(static field => field.Split('='))
                .ToDictionary(static field => field[0], static field => WebUtility.UrlDecode(field[1]));
            lock (letters)
                if (!away) letters.Add((fields["records"], fields["signature"]));
        });
        ServiceSettings.Current.telemetryAddress = makers.Address;
        var keys = new TelemetryKeys { game = "fumble", secret = Secret };
        ServiceSettings.Current.telemetryKeys = new() { [$"{BuildSettings.Target}"] = keys };
        PrivacyPopupController.SetTargetedAds(true);
        PlayMatch();
        Frames(11);
        World.Dispose();
        away = false;
        var told = RecordedEvents.Length;

        using var next = new World();
        CurrentUser.Instance.ChangeUser(new User { TargetedAds = PrivacyPopupController.Allowed });
        AnalyticsManager.Instance.ChallengeCompleted(null);
        for (var i = 0; i < 12 * 30; i++)
        {
            next.Web.AwaitAnswers();
            next.RunFrame(1 / 30.0);
        }
        Assert.True(told >= 5);
        var letter = Assert.Single(letters);
        Assert.Equal(RecordedEvents.Length, letter.Records.Split("\"Event\"").Length - 1);
        var signature = HMACSHA256.HashData(Encoding.UTF8.GetBytes(Secret), Encoding.UTF8.GetBytes(letter.Records));
        Assert.Equal(Convert.ToHexStringLower(signature), letter.Signature);
        Assert.DoesNotContain(Log.Lines, static line => line.Contains(Secret));
    }

    [Fact]
    public void More_equal_records_than_fit_in_a_batch_are_all_sent()
    {
        var arrived = 0;
        using var makers = new TestWebServer(async call =>
        {
            var form = await new StreamReader(call.Request.InputStream).ReadToEndAsync();
            Interlocked.Add(ref arrived, form.Split("Event").Length - 1);
        });
        ServiceSettings.Current.telemetryAddress = makers.Address;
        PrivacyPopupController.SetTargetedAds(true);
        for (var i = 0; i < 60; i++) AnalyticsManager.Instance.ChallengeCompleted(null);
        Frames(22);
        Assert.Equal(RecordedEvents.Length, arrived);
    }
}
