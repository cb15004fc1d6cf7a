using System.Text.Json;

namespace FumbleStar;

/// <summary>
/// Copy of the user who was last signed in on this machine, with the data that the offline menu needs. The user plays with the copy until
/// the server answers. Changes to the copy are never sent to the server.
/// </summary>
internal sealed class LastUser
{
    private const string Key = "LastUser"; // key in the preferences

    public string FirstName = "", SecondName = ""; // name of the team
    public int NewUserStage;
    public Stats? Stats;
    public UserLeague? League;
    public UserTeamServer Team = new(); // the active team
    public List<UserPlayer> Players = []; // the team's players, with their stats after upgrades and training

    /// <summary>True if the last user has begun to play matches, and so has a team and money on the server.</summary>
    public static bool HasCareer => Load() is { } last
        ? last.NewUserStage >= User.FirstMatchBegun
        : LocalStore.Secrets.Get(DataProvider.PLAYER_PREF_PASSWORD_KEY) is not null; // Earlier versions stored only the password.

    /// <summary>Returns the stored copy; null if there is none.</summary>
    public static LastUser? Load()
    {
        try { return LocalStore.Preferences.GetString(Key) is { Length: > 0 } text ? JsonRecords.Read<LastUser>(text) : null; }
        catch (JsonException) { return null; }
    }

    /// <summary>Stores a copy of the user, if the user comes from a server.</summary>
    public static void Save(CurrentUser current)
    {
        if (current is not { user: { Id: > 0 } user, ActiveTeam: { userTeam: { } team } active }) return;
        var row = UserTeamServer.Of(team);
        (row.TeamIndex, row.TeamLevel) = (active.TeamIndex, active.TeamLevel);
        LocalStore.Preferences.SetString(Key, JsonRecords.Write(new LastUser
        {
            FirstName = user.FirstName, SecondName = user.SecondName,
            NewUserStage = user.NewUserStage, Stats = user.Stats, League = user.League,
            Team = row, Players = current.userPlayers.FindAll(player => row.Players.Contains(player.PlayerId)),
        }));
    }

    public static void Forget() => LocalStore.Preferences.Delete(Key);

    /// <summary>
    /// Returns a local user with this name, level and team, and with the starter items of a new user. The user gets a stock team if a newer
    /// version of the game has stored players that this version lacks.
    /// </summary>
    public LocalProgress ToLocalProgress()
    {
        var progress = LocalProgress.New();
        var user = progress.User!;
        (user.FirstName, user.SecondName) = (FirstName, SecondName);
        (user.NewUserStage, user.Stats, user.League) = (NewUserStage, Stats ?? user.Stats, League ?? user.League);
        if (UserTeam.TeamOf(Team) is not null) (progress.Teams, progress.Players, user.ActiveTeam) = ([Team], Players, Team.TeamIndex);
        return progress;
    }
}
