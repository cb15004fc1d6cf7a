namespace FumbleStar;

/// <summary>Data of a user who plays without a server: teams, trained players and owned items.</summary>
public sealed class LocalProgress
{
    public User? User;
    public List<UserTeamServer> Teams = [];
    public List<UserPlayer> Players = [];

    /// <summary>Returns the progress of a new user, who has the catalogue's starter items.</summary>
    public static LocalProgress New()
    {
        var items = ItemCollection.Instance;
        var teams = Starters(items.OfflineTeams).Select(UserTeamServer.Of).ToList();
        var first = teams.FirstOrDefault() ?? new UserTeamServer();
        return new LocalProgress
        {
            Teams = teams,
            User = new User
            {
                ActiveTeam = first.TeamIndex,
                FirstName = first.FirstName,
                SecondName = first.SecondName,
                Currency = new Currency(),
                Stats = new Stats { UserLevel = 1, NextLevelXP = Array.Find(items.XPs, xp => xp.Level == 1)?.NextLevelXP ?? 0 },
                Status = new UserStatus(),
                League = new UserLeague { LeagueId = items.Leagues.FirstOrDefault()?.Id ?? 0 },
                Specials = [.. Starters(items.Specials).Select(special => new UserSpecial { ItemId = special.Id, Quantity = 1 })],
                Plays = [.. Starters(items.Plays).Select(play => new UserPlay { ItemId = play.Id })],
                Unlocked = new Unlocks
                {
                    Players = Owned(items.Players),
                    Helmets = Owned(items.Helmets),
                    Jerseys = Owned(items.Jerseys),
                    Pants = Owned(items.Pants),
                    Boots = Owned(items.Boots),
                    Emblems = Owned(items.Emblems),
                    Levels = Owned(items.Levels),
                    Teams = Owned(items.OfflineTeams),
                    Plays = [.. Starters(items.Plays).Select(play => play.Id)],
                    Specials = [.. Starters(items.Specials).Select(special => special.Id)],
                },
            },
        };

        static IEnumerable<T> Starters<T>(T[] table) where T : Item => table.Where(item => item.StarterItem);
        static UserItem[] Owned<T>(T[] table) where T : Item => [.. Starters(table).Select(item => new UserItem { ItemId = item.Id })];
    }
}
