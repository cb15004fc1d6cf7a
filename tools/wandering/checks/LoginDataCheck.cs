namespace Tools;

/// <summary>
/// After a new login, the server must send the same data as the game had before. Otherwise the game has shown changes that the server
/// refused.
/// </summary>
public sealed class LoginDataCheck : GameCheck
{
    private User? userBefore;
    private Dictionary<string, string> stateBefore = [];

    /// <summary>Stores the user's data, to compare it after the next login. Called when the server has answered all requests.</summary>
    public void BeforeLogin() => (userBefore, stateBefore) = (CurrentUser.Instance.user, ReadState());

    /// <summary>Ends the check. Called before the user's next action, because the data may change from then on.</summary>
    public void Cancel() => userBefore = null;

    protected override string? Check(double now)
    {
        if (userBefore is null || CurrentUser.Instance.user == userBefore || !MiniMenuController.IsUncovered) return null;
        var isSame = userBefore.Id == CurrentUser.Instance.user?.Id; // false if the user has created a new account meanwhile
        userBefore = null;
        if (!isSame) return null;
        var stateNow = ReadState();
        if (stateBefore.Keys.FirstOrDefault(part => stateBefore[part] != stateNow[part]) is not { } part) return null;
        return $"{part} was {Difference(stateBefore[part], stateNow[part])}";
    }

    /// <summary>The parts of the user's data that don't change by themselves, not even at the end of a season.</summary>
    private static Dictionary<string, string> ReadState()
    {
        var user = CurrentUser.Instance.user ?? new User();
        return new()
        {
            ["money"] = Write(user.Currency),
            ["stats"] = Write(user.Stats),
            ["things"] = Write(user.Unlocked),
            ["league"] = $"{user.League?.Score} points",
            ["teams"] = Write(user.userTeams),
            ["training"] = Write(CurrentUser.Instance.userPlayers.OrderBy(static player => player.PlayerId)),
            ["medals"] = Write(user.Achievements),
            ["kits"] = Write(user.UserKits),
            ["packs"] = string.Join(' ', user.UserChests.Select(static pack => pack.ChestId)),
            ["cups"] = Write(user.TournamentStatus),
            ["championships"] = string.Join(' ', user.CompletedChampionships),
            ["name"] = $"{user.FirstName} {user.SecondName}, {user.DisplayName}, {user.Flag}",
        };
    }

    private static string Write(object? record) => record is null ? "" : JsonRecords.Write(record);

    /// <summary>Excerpts of both texts, from shortly before the first difference.</summary>
    private static string Difference(string before, string after)
    {
        const int ahead = 30, length = 120;
        var start = Math.Max(0, before.Zip(after).TakeWhile(static pair => pair.First == pair.Second).Count() - ahead);
        return $"{Part(before)}, and is {Part(after)}";

        string Part(string text) => text.Length > start ? text.Substring(start, Math.Min(length, text.Length - start)) : "shorter";
    }
}
