using System.Net;
using System.Security.Cryptography;
using System.Text;
using Engine;
using FumbleStar;
using Orvane.Data;

namespace Tests;

/// <summary>The makers learn what players allow, all of it, and nothing else.</summary>
public sealed class TelemetryTests : AtOfficeFixture
{
    private const string Secret = "not-for-the-log";

    public TelemetryTests()
    {
        AnalyticsManager.ShowRecords = true;
        World.Scenes.Load(GameScenes.Menu);
        Frames(1.5);
    }

    public override void Dispose()
    {
        base.Dispose();
        AnalyticsManager.ShowRecords = false;
        (ServiceSettings.Current.telemetryAddress, ServiceSettings.Current.telemetryKeys) = ("", []);
    }

    private static void PlayMatch()
    {
        DataManager.Instance.CurrentGame_OnCurrentMatchStarted((int)GameType.League, 1);
        DataManager.Instance.CurrentGame_OnCurrentMatchEnded(1, new TeamMatchStats { Touchdowns = new(3, 1) });
    }

    private string[] Told => [.. Log.Lines.Where(static line => line.Contains("Telemetry: {")).Select(static line => line.Split('"')[3])];

    [Fact]
    public void Nothing_is_told_before_a_yes_nor_after_a_no()
    {
        PlayMatch();
        Assert.Empty(Told);
        PrivacyPopupController.SetTargetedAds(true);
        Assert.Equal(["SessionStart", "StartUp", "MatchStart", "MatchEnd", "Consent"], Told);
        PrivacyPopupController.SetTargetedAds(false);
        PlayMatch();
        Frames(1);
        Assert.Equal(5, Told.Length);
    }

    [Fact]
    public void A_no_forgets_what_was_waiting()
    {
        PlayMatch();
        PrivacyPopupController.SetTargetedAds(false);
        PrivacyPopupController.SetTargetedAds(true);
        Assert.Equal(["Consent"], Told);
    }

    [Fact]
    public void A_pack_is_told_with_what_the_server_found_in_it()
    {
        PrivacyPopupController.SetTargetedAds(true);
        AnalyticsManager.Instance.ChestUnlockPurchased(chestId: 2, skipCost: 10);
        ChestController.instance!.DataManager_OnChestOpened([]);
        Assert.DoesNotContain("Pack", Told);
        DataManager.Instance.CurrentDataProvider!.OnChestOpened.Invoke([new UserChestItem { ChestId = 2, ItemType = (int)Bundle.BundleItemType.Jersey, ShortCode = ItemCollection.Instance.Jerseys[0].ShortCode, Quantity = 3 }]);
        Assert.Contains($"Jersey {ItemCollection.Instance.Jerseys[0].ShortCode} x3", Log.Lines.Single(static line => line.Contains("\"Pack\"") && line.Contains("skip_timer")));
    }

    /// <summary>Until then the office repeats the news of it, as after a power cut.</summary>
    [Fact]
    public void A_daily_gift_is_told_when_it_has_been_seen()
    {
        PrivacyPopupController.SetTargetedAds(true);
        DailyRewardController.OnRewardClaimed(new UserNotification { Data = $"0,0,0,2,1,{ItemCollection.Instance.Players[0].Id},{(int)Bundle.BundleItemType.Player}" });
        Frames(2);
        Assert.DoesNotContain("ItemFlow", Told);
        Unpack();
        Assert.Single(Told, "ItemFlow");
    }

    /// <summary>Also what was told while the makers' server was away, and by a game that has ended since.</summary>
    [Fact]
    public void All_arrives_once_and_signed()
    {
        var away = true;
        List<(string Records, string Signature)> letters = [];
        using var makers = new LocalServer(async call =>
        {
            if (away) call.Response.StatusCode = (int)HttpStatusCode.ServiceUnavailable;
            var form = await new StreamReader(call.Request.InputStream).ReadToEndAsync();
            var fields = form.Split('&').ToDictionary(static field => field.Split('=')[0], static field => WebUtility.UrlDecode(field.Split('=')[1]));
            lock (letters)
                if (!away) letters.Add((fields["records"], fields["signature"]));
        });
        ServiceSettings.Current.telemetryAddress = makers.Address;
        ServiceSettings.Current.telemetryKeys = new() { [$"{BuildSettings.Target}"] = new TelemetryKeys { game = "fumble", secret = Secret } };
        PrivacyPopupController.SetTargetedAds(true);
        PlayMatch();
        Frames(11);
        World.Dispose();
        away = false;
        var told = Told.Length;

        using var next = new World();
        CurrentUser.Instance.ChangeUser(new User { TargetedAds = PrivacyPopupController.Allowed });
        AnalyticsManager.Instance.ChallengeCompleted(null);
        for (var i = 0; i < 12 * 30; i++)
        {
            next.Web.AwaitAnswers();
            next.Frame(1 / 30.0);
        }
        Assert.True(told >= 5);
        var letter = Assert.Single(letters);
        Assert.Equal(Told.Length, letter.Records.Split("\"Event\"").Length - 1);
        Assert.Equal(Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(Secret), Encoding.UTF8.GetBytes(letter.Records))), letter.Signature);
        Assert.DoesNotContain(Log.Lines, static line => line.Contains(Secret));
    }
}
