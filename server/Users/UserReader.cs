namespace Server;

/// <summary>Reads users from the database without a login, for the program that hosts the server.</summary>
internal sealed class UserReader(Database database)
{
    public User? Find(int id)
    {
        if (All<Account>("Account", id).FirstOrDefault() is not { } account) return null;
        return new User
        {
            Id = id, DisplayName = account.DisplayName, Flag = account.Flag, NewUserStage = account.NewUserStage, IAPs = account.IAPs,
            ActiveTeam = account.ActiveTeam, userTeams = [.. All<UserTeamServer>("UserTeam", id).Select(ToUserTeam)],
            Currency = All<Currency>("UserCurrency", id).FirstOrDefault(),
            Stats = All<Stats>("UserStats", id).FirstOrDefault(),
            League = All<UserLeague>("UserLeague", id).FirstOrDefault(),
            TournamentStatus = CupsOf(id),
            Championships = [.. All<UserChampionship>("UserChampionship", id)],
            Achievements = [.. All<UserAchievement>("UserAchievement", id)],
            Goals = [.. All<UserGoal>("UserGoals", id)],
            UserChests = [.. All<UserChest>("UserChest", id)],
            Notifications = [.. All<UserNotification>("UserNotifications", id)],
            Unlocked = new Unlocks
            {
                UserId = id,
                Players = ItemsOf(Kind.Player), Helmets = ItemsOf(Kind.Helmet), Jerseys = ItemsOf(Kind.Jersey),
                Pants = ItemsOf(Kind.Pants), Boots = ItemsOf(Kind.Boots), Emblems = ItemsOf(Kind.Emblem),
                Levels = ItemsOf(Kind.Level), Teams = ItemsOf(Kind.Team),
            },
        };

        UserItem[] ItemsOf(Kind kind) => [.. All<UserItem>(Unlocks.TableOf(kind), id)];
    }

    private UserTournaments? CupsOf(int id)
    {
        if (All<UserTournaments>("UserTournaments", id).FirstOrDefault() is not { } cups) return null;
        cups.TrophiesBowl = [.. All<UserItem>("UserTrophiesBowl", id).Select(static trophy => trophy.ItemId)];
        return cups;
    }

    private static UserTeam ToUserTeam(UserTeamServer row) => new()
    {
        Id = row.Id, UserId = row.UserId, TeamIndex = row.TeamIndex, TeamLevel = row.TeamLevel, userTeam = new Team
        {
            Player1 = row.Player1, Player2 = row.Player2, Player3 = row.Player3,
            Helmet = row.Helmet, Jersey = row.Jersey, Pants = row.Pants, Boots = row.Boots, Emblem = row.Emblem,
        },
    };

    private Rows<T> All<T>(string table, int user) where T : class, new() => new(database, table, user);
}
