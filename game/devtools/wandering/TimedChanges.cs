namespace FumbleStar;

/// <summary>Times at which something changes by the clock alone: the date, the server's day and the league's season.</summary>
internal static class TimedChanges
{
    private static readonly int[] dayStarts = [0, 4]; // hours at which days begin, for the game and for the server

    /// <summary>When a day has last begun, for the game or the server.</summary>
    public static DateTime LatestDayStart(DateTimeOffset now) => now.LocalDateTime.Date.AddHours(dayStarts.Last(hour => hour <= now.LocalDateTime.Hour));

    /// <returns>Seconds until shortly before one of these times, picked at random.</returns>
    public static double PickSecondsUntilChange(DateTimeOffset now, SeededRandom chance)
    {
        var local = now.LocalDateTime;
        var changes = dayStarts.Select(hour => (local.Date.AddHours(hour) - local).TotalSeconds).ToList();
        if (CurrentUser.Instance.user is { } user && League.Of(user) is { Counts: true } league) changes.AddRange(Enumerable.Repeat((double)(league.EndTime - now.ToUnixTimeSeconds()), dayStarts.Length));
        var left = chance.Pick(changes) - chance.Range(2f, 90f);
        return left > 0 ? left : left + Math.Ceiling(-left / Disturbances.Day) * Disturbances.Day;
    }
}
