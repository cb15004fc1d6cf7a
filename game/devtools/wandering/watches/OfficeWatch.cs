namespace FumbleStar;

/// <summary>Whoever signs in anew hears from the office what the game knew already: nothing was shown that the office didn't grant.</summary>
public sealed class OfficeWatch : Watch
{
    private User? before;
    private Dictionary<string, string> known = [];

    /// <summary>He is about to sign in anew, and the office has answered everything.</summary>
    public void Expect() => (before, known) = (CurrentUser.Instance.user, Known());

    /// <summary>He goes on: from now on things may change.</summary>
    public void Withdraw() => before = null;

    protected override string? Look(double now)
    {
        if (before is null || CurrentUser.Instance.user == before || !MiniMenuController.IsFree) return null;
        var isSame = before.Id == CurrentUser.Instance.user?.Id; // else he has begun anew
        before = null;
        if (!isSame) return null;
        var told = Known();
        return known.Keys.FirstOrDefault(part => known[part] != told[part]) is { } part ? $"{part} was {Difference(known[part], told[part])}" : null;
    }

    /// <summary>What doesn't change by itself, not even when a season ends.</summary>
    private static Dictionary<string, string> Known()
    {
        var user = CurrentUser.Instance.user ?? new User();
        return new()
        {
            ["money"] = Write(user.Currency), ["stats"] = Write(user.Stats), ["things"] = Write(user.Unlocked), ["league"] = $"{user.League?.Score} points", ["teams"] = Write(user.userTeams),
            ["training"] = Write(CurrentUser.Instance.userPlayers.OrderBy(static player => player.PlayerId)), ["medals"] = Write(user.Achievements),
            ["kits"] = Write(user.UserKits), ["packs"] = string.Join(' ', user.UserChests.Select(static pack => pack.ChestId)), ["cups"] = Write(user.TournamentStatus),
            ["championships"] = string.Join(' ', user.CompletedChampionships), ["name"] = $"{user.FirstName} {user.SecondName}, {user.DisplayName}, {user.Flag}",
        };
    }

    private static string Write(object? record) => record is null ? "" : JsonRecords.Write(record);

    /// <summary>From shortly before the first letter that isn't the same.</summary>
    private static string Difference(string before, string after)
    {
        const int ahead = 30, length = 120;
        var start = Math.Max(0, before.Zip(after).TakeWhile(static pair => pair.First == pair.Second).Count() - ahead);
        return $"{Part(before)}, and is {Part(after)}";

        string Part(string text) => text.Length > start ? text.Substring(start, Math.Min(length, text.Length - start)) : "shorter";
    }
}
