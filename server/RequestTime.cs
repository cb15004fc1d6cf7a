using System.Globalization;

namespace Server;

/// <summary>The time at which a request is handled.</summary>
/// <param name="Now">Server time in Unix seconds. It never goes back.</param>
/// <param name="Ahead">Seconds by which server time is ahead of the machine's clock, which the game uses; negative if it is behind.</param>
/// <param name="DayBegins">The hour at which a new day begins, local time.</param>
public sealed record RequestTime(long Now, long Ahead, int DayBegins)
{
    private const int Hour = 3600, DaySeconds = 24 * Hour;

    /// <summary>Time zone in which days begin. Only tests change it.</summary>
    public TimeZoneInfo Zone { get; init; } = TimeZoneInfo.Local;

    private long SecondsSinceFirstDay => Now + UtcOffset(Now) - DayBegins * Hour;

    /// <summary>The current day in the machine's time zone, counted from 0 on 1 January 1970. Days begin at the hour DayBegins.</summary>
    public int Day => (int)(SecondsSinceFirstDay / DaySeconds);

    /// <summary>
    /// Returns the seconds until the given day ends. After a change of time zone to the west, this can be more than 24 hours.
    /// </summary>
    public int SecondsUntilEndOf(int day)
    {
        var left = (day + 1L) * DaySeconds - SecondsSinceFirstDay;
        return (int)(left + UtcOffset(Now) - UtcOffset(Now + left)); // Daylight saving time may begin or end before the day is over.
    }

    private long UtcOffset(long time) => (long)Zone.GetUtcOffset(DateTimeOffset.FromUnixTimeSeconds(time)).TotalSeconds;

    /// <summary>Converts server time to the time of the machine's clock, which the game uses.</summary>
    public long ToGameTime(long time) => time - Ahead;

    /// <summary>Converts server time to the time of the machine's clock, which the game uses, and returns it as a text in UTC.</summary>
    public string ToGameTimeText(long time) =>
        DateTimeOffset.FromUnixTimeSeconds(ToGameTime(time)).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
}

/// <summary>
/// Provides server time. It never goes back, so that daily rewards can't be claimed twice. If the machine's clock is set back, server time
/// runs ahead of it until the clock is set forward again by at least as much. If more than 60 days have passed since the last request,
/// server time advances by one to two days. That is enough for new gifts, but a wrong clock setting or a long absence seldom ends a
/// championship.
/// </summary>
internal sealed class ServerClock(TimeProvider timeProvider, Database database, int dayBegins)
{
    private const int ClockTolerance = 5; // seconds by which wall-clock time and uptime may differ
    private const int Day = 24 * 3600, LongestAbsence = 60 * Day; // seconds; longer pauses between two requests count as one to two days

    private sealed class Time
    {
        public long Latest; // server time of the latest request, Unix seconds
        public long Shift; // seconds by which server time is ahead of the machine's clock; negative if it is behind
        public long SetBack; // seconds by which the machine's clock was last set back; 0 after it was set forward again
        public long Machine, Running; // the machine's clock and uptime at the latest request, in seconds
    }

    public RequestTime Read()
    {
        var rows = new Rows<Time>(database, "Time", 0);
        var time = rows.One;
        var machineTime = timeProvider.GetUtcNow().ToUnixTimeSeconds();
        var uptime = timeProvider.GetTimestamp() / timeProvider.TimestampFrequency;
        // Seconds by which the machine's clock was set forward or the machine was asleep; 0 after a restart, which resets the uptime.
        var setForward = uptime < time.Running ? 0 : machineTime - time.Machine - (uptime - time.Running);
        // Less than the clock was set back is usually a night's sleep. That counts as time, or gifts would be late for weeks.
        if (time.SetBack > 0 && setForward > time.SetBack - ClockTolerance) (time.Shift, time.SetBack) = (time.Shift - time.SetBack, 0);
        var passed = machineTime + time.Shift - time.Latest;
        if (passed < 0) (time.Shift, time.SetBack) = (time.Shift - passed, -passed);
        else if (passed > LongestAbsence && time.Latest > 0) time.Shift -= passed - passed % Day - Day;
        (time.Latest, time.Machine, time.Running) = (machineTime + time.Shift, machineTime, uptime);
        rows.Save();
        return new RequestTime(time.Latest, time.Shift, dayBegins);
    }
}
