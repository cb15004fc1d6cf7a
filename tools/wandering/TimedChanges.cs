namespace Tools;

/// <summary>
/// Times at which the game changes without any input: when a day begins, and when a season, a championship or a promotion ends.
/// </summary>
internal static class TimedChanges
{
    private static readonly int[] dayStarts = [0, 4]; // hours at which days begin, for the game and for the server

    /// <summary>Returns the last time at which a new day began: at 0:00 for the game, or at 4:00 for the server.</summary>
    public static DateTime LatestDayStart(DateTimeOffset now) =>
        now.LocalDateTime.Date.AddHours(dayStarts.Last(hour => hour <= now.LocalDateTime.Hour));

    /// <summary>
    /// Ends of the league's season, of the user's championship and of the running promotions, as the server has sent them.
    /// </summary>
    public static IEnumerable<(TimedEnd What, DateTimeOffset At)> Ends
    {
        get
        {
            if (CurrentUser.Instance.user is not { } user) yield break;
            if (League.Of(user) is { HasSeasons: true } league)
                yield return (TimedEnd.Season, DateTimeOffset.FromUnixTimeSeconds(league.EndTime));
            if (ChampionshipMenuController.ActiveRun is { } run)
                yield return (TimedEnd.Championship, DateTimeOffset.FromUnixTimeSeconds(run.EndTime));
            foreach (var offer in ItemCollection.Instance.BundleOffers)
                yield return (TimedEnd.Promotion, World.Current.Clock.Now + BundleOfferViewController.TimeLeft(offer));
        }
    }

    /// <summary>The season, championship or promotion that the current screen or match is about; null if there is none.</summary>
    public static TimedEnd? OnScreen => (SimulatedSession.Match, MiniMenuController.instance?.TopScreen) switch
    {
        ({ GameType: GameType.Championship }, _) => TimedEnd.Championship,
        (null, ChampionshipMenuController or DraftMenuController) => TimedEnd.Championship,
        (null, BundleOfferViewController or StoreController) => TimedEnd.Promotion,
        (null, LeagueTableController) => TimedEnd.Season,
        _ => null,
    };

    /// <summary>Name of the current screen or kind of match. Popups other than promotions are ignored.</summary>
    public static string ScreenName => (SimulatedSession.Match, MiniMenuController.instance) switch
    {
        ({ } match, _) => $"{match.GameType} match",
        (_, null) => "loading",
        _ when ChestController.instance is { PanelShowing: true } => "pack",
        (_, { TopScreen: BundleOfferViewController }) => "promotion",
        (_, { } menu) => menu.showingMenuAlias,
    };

    /// <summary>
    /// Picks a random change that comes without input, such as the end of a day. Returns the seconds until shortly before it.
    /// </summary>
    public static double PickSecondsUntilChange(DateTimeOffset now, SeededRandom chance)
    {
        var local = now.LocalDateTime;
        var changes = dayStarts.Select(hour => (local.Date.AddHours(hour) - local).TotalSeconds).ToList();
        foreach (var (_, end) in Ends)
            if (end > now) changes.AddRange(Enumerable.Repeat((end - now).TotalSeconds, dayStarts.Length));
        var left = chance.Pick(changes) - chance.Range(2f, 90f);
        return left > 0 ? left : left + Math.Ceiling(-left / Disturbances.Day) * Disturbances.Day;
    }
}

/// <summary>A period that ends at a fixed time, without any input.</summary>
internal enum TimedEnd { Season, Championship, Promotion }
