using System.Globalization;
using Orvane.Data;

namespace FumbleStar;

/// <summary>What the game reminds of: the last hour of a season, and the next free pack.</summary>
internal sealed class Reminders : Component
{
    private sealed record LeagueEndTimeNotification(int subtractMinutes, string[] messages);

    private static readonly LeagueEndTimeNotification lastWhistle = new(60,
    [
        "Last whistle: {0}.\nBring a sandwich.",
        "The season ends {0}.\nThe trophy is already being polished.",
        "Season's end: {0}.\nThe teapots are nervous.",
    ]);

    protected override void OnWake()
    {
        DataManager.OnUserLeagueUpdated += RemindOfSeason;
        DataManager.OnDailyDealsUpdated += RemindOfPack;
    }

    protected override void OnDestroy()
    {
        DataManager.OnUserLeagueUpdated -= RemindOfSeason;
        DataManager.OnDailyDealsUpdated -= RemindOfPack;
    }

    private long season; // whose end is noted

    private void RemindOfSeason()
    {
        if (League.Of(CurrentUser.Instance.user) is not { Counts: true } league || league.EndTime == season) return;
        var end = DateTimeOffset.FromUnixTimeSeconds(league.EndTime);
        var due = end.AddMinutes(-lastWhistle.subtractMinutes);
        if (due < Clock.Now) return; // who plays in the last hour sees the clock
        season = league.EndTime;
        var words = string.Format(CultureInfo.InvariantCulture, World.ShowChance.Pick(lastWhistle.messages), end.LocalDateTime.ToString("dddd, HH:mm", CultureInfo.InvariantCulture));
        MobileNotifications.instance?.ScheduleNotification(league.LeagueName.Replace(" League", "").ToUpperInvariant(), words, due.UtcDateTime, rescheduleOnShow: false);
    }

    private void RemindOfPack()
    {
        if (ItemCollection.Instance.DailyDeals is [{ RemainingTime: > 0 and var seconds }, ..])
            MobileNotifications.instance?.ScheduleNotification("A FREE PACK", "It lies in the store.\nSo does the shopkeeper, at this hour.", Clock.Now.AddSeconds(seconds).UtcDateTime, rescheduleOnShow: false);
    }
}
