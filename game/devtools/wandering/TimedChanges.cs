namespace FumbleStar;

/// <summary>
/// Times at which the game changes without any input: at midnight, when the server's day begins, and when the league's season ends.
/// </summary>
internal static class TimedChanges
{
    private static readonly int[] dayStarts = [0, 4]; // hours at which days begin, for the game and for the server

    /// <summary>Returns the last time at which a new day began: at 0:00 for the game, or at 4:00 for the server.</summary>
    public static DateTime LatestDayStart(DateTimeOffset now) =>
        now.LocalDateTime.Date.AddHours(dayStarts.Last(hour => hour <= now.LocalDateTime.Hour));

    /// <summary>
    /// Picks a random change that comes without input, such as the end of a day. Returns the seconds until shortly before it.
    /// </summary>
    public static double PickSecondsUntilChange(DateTimeOffset now, SeededRandom chance)
    {
        var local = now.LocalDateTime;
        var changes = dayStarts.Select(hour => (local.Date.AddHours(hour) - local).TotalSeconds).ToList();
        if (CurrentUser.Instance.user is { } user && League.Of(user) is { HasSeasons: true } league)
            changes.AddRange(Enumerable.Repeat((double)(league.EndTime - now.ToUnixTimeSeconds()), dayStarts.Length));
        var left = chance.Pick(changes) - chance.Range(2f, 90f);
        return left > 0 ? left : left + Math.Ceiling(-left / Disturbances.Day) * Disturbances.Day;
    }
}
