namespace FumbleStar;

/// <remarks>Lists all tables of the user, and what each one changes.</remarks>
internal sealed partial class ServerAnswer
{
    /// <param name="Read">Reads the rows into the fields of this answer.</param>
    /// <param name="Apply">Applies these fields to the signed-in user, and raises the events.</param>
    /// <param name="IsSingleRecord">
    /// True for a table of one record. It is ignored if empty, while an empty list replaces what the user had.
    /// </param>
    private sealed record UserTable(
        string Name, Action<ServerAnswer, string[]> Read, Action<ServerAnswer, User> Apply, bool IsSingleRecord = false);

    private static readonly OpponentTables NextOpponent =
        new("Opponent", answer => answer.opponent, user => ref user.opponent,
            provider => provider.OnOpponentTeamStatusUpdated, provider => provider.OnOpponentTeamUpdated);

    private static readonly OpponentTables Friend =
        new("SocialOpponent", answer => answer.friend, user => ref user.socialOpponent,
            provider => provider.OnSocialOpponentTeamStatusUpdated, provider => provider.OnSocialOpponentTeamUpdated);

    /// <summary>Tables in the order in which their events are raised.</summary>
    private static readonly UserTable[] Tables =
    [
        new("UserName", (answer, rows) => MergeRows(answer.name, rows), (answer, user) => answer.ChangeName(user)),
        NextOpponent.Name,
        MergedRecordTable<Currency>("UserCurrency", user => ref user.Currency, provider => provider.OnCurrencyChanged),
        new("UserPurchases",
            (answer, rows) => answer.user.IAPs = MergeRows(new UserPurchases(), rows).IAPs,
            (answer, user) => user.IAPs = answer.user.IAPs, IsSingleRecord: true),
        ListTable<SoldItem>("SoldItem", user => ref user.SoldItems),

        UnlocksTable("UnlockedPlayers", Kind.Player, unlocked => ref unlocked.Players),
        UnlocksTable("UnlockedBoots", Kind.Boots, unlocked => ref unlocked.Boots),
        UnlocksTable("UnlockedEmblems", Kind.Emblem, unlocked => ref unlocked.Emblems),
        UnlocksTable("UnlockedHelmets", Kind.Helmet, unlocked => ref unlocked.Helmets),
        UnlocksTable("UnlockedJerseys", Kind.Jersey, unlocked => ref unlocked.Jerseys),
        UnlocksTable("UnlockedPants", Kind.Pants, unlocked => ref unlocked.Pants),
        UnlocksTable("UnlockedTeams", Kind.Team, unlocked => ref unlocked.Teams),
        UnlocksTable("UnlockedLevels", Kind.Level, unlocked => ref unlocked.Levels),

        new("UserPlayers",
            (answer, rows) => answer.ReadPlayers(rows),
            (answer, _) => answer.players.ForEach(answer.provider.OnPlayerTrained.Invoke)),
        new("UserTeamStatus", (answer, rows) => answer.ReadStatus(rows), (answer, user) =>
        {
            (user.FirstName, user.SecondName) = (answer.user.FirstName, answer.user.SecondName);
            (user.ActiveTeam, user.IconIndex) = (answer.user.ActiveTeam, answer.user.IconIndex);
            CurrentUser.Instance.UpdateUserTeam();
            answer.provider.OnTeamStatusUpdated.Invoke(user.FirstName, user.SecondName, user.ActiveTeam);
        }, IsSingleRecord: true),
        new("UserTeam", (answer, rows) => answer.teams = [.. ReadRows<UserTeamServer>(rows)], (answer, _) => answer.ChangeTeams()),
        NextOpponent.Status,
        NextOpponent.Players,
        NextOpponent.Team,
        new("LeagueGroup",
            (_, rows) => ItemCollection.Instance.LeagueGroup = [.. ReadRows<LeagueGroupMember>(rows)],
            (answer, _) => answer.provider.OnLeagueGroupUpdated.Invoke()),
        Friend.Name,
        Friend.Status,
        Friend.Players,
        Friend.Team,
        RecordTable<UserLeague>("UserLeague", user => ref user.League, provider => provider.OnUserLeagueUpdated),
        new("UserStatus", (answer, rows) => answer.user.Status = ReadRows<UserStatus>(rows).First(), (answer, user) =>
        {
            user.Status = answer.user.Status;
            if (answer.provider.CountsThisMatch) answer.provider.OnUserStatusUpdated.Invoke();
        }, IsSingleRecord: true),
        RecordTable<Stats>("UserStats", user => ref user.Stats, provider => provider.OnUserStatsUpdated),
        MergedRecordTable<UserTournaments>("UserTournaments",
            user => ref user.TournamentStatus, provider => provider.OnTournamentStatusChanged),
        new("UserTrophiesBowl", (answer, rows) =>
        {
            if (answer.user.TournamentStatus is { } cups) cups.TrophiesBowl = [.. ReadRows<UserItem>(rows).Select(trophy => trophy.ItemId)];
        }, (_, _) => { }),
        new("UserMatchStats", (answer, rows) => answer.matchStats = ReadRows<UserMatchStats>(rows).First(), (answer, _) =>
        {
            if (answer.provider.PaysLatestMatch) answer.provider.OnUserMatchStatsUpdated.Invoke(answer.matchStats!, answer.user.Stats);
        }, IsSingleRecord: true),
        ListTable<UserAchievement>("UserAchievement",
            user => ref user.Achievements, provider => provider.OnUserAchievementsUpdated, SetPreviousTarget),
        new("SocialMatchStatus", (answer, rows) => answer.socialMatch = MergeRows(new SocialMatchStatus(), rows), (answer, _) =>
        {
            answer.provider.OnSocialMatchStatusReceived.Invoke(answer.socialMatch!);
            answer.provider.OnSocialMatchStatusUpdated.Invoke();
        }, IsSingleRecord: true),
        ListTable<UserChampionship>("UserChampionship", user => ref user.Championships, provider => provider.OnUserChampionshipsUpdated),
        ListTable<UserGoal>("UserGoals", user => ref user.Goals, provider => provider.OnUserGoalsUpdated,
            goal => goal.goal = Array.Find(ItemCollection.Instance.Goals, known => known.Id == goal.GoalId)),
        RecordTable<UserGoalBundle>("UserGoalBundle", user => ref user.userGoalBundle, provider => provider.OnUserGoalBundleUpdated),
        new("UserNotifications", (answer, rows) => answer.user.Notifications = [.. ReadRows<UserNotification>(rows)], (answer, user) =>
        {
            user.Notifications.AddRange(answer.user.Notifications.Where(news => user.Notifications.TrueForAll(held => held.Id != news.Id)));
            answer.provider.OnUserNotificationsUpdated.Invoke();
        }),
        ListTable<UserMiniGame>("UserMiniGame", user => ref user.UserMiniGames, provider => provider.OnUserMiniGamesUpdated),
        RecordTable<UserDailyGift>("UserDailyGift", user => ref user.userDailyGift, provider => provider.OnUserDailyGiftUpdated),
        RecordTable<UserFreeGifts>("UserFreeGifts", user => ref user.userFreeGifts, provider => provider.OnUserFreeGiftsUpdated),
        RecordTable<UserClips>("UserClips", user => ref user.userClips),
        ListTable<UserSpecial>("UserSpecial",
            user => ref user.Specials, provider => provider.OnUserSpecialsChanged, special => special.AssignSpecial()),
        ListTable<UserPlay>("UserPlay", user => ref user.Plays, provider => provider.OnUserPlaysChanged),
        new("FBSocialUser", (answer, rows) => answer.user.FacebookId = MergeRows(new SocialUser(), rows).SocialId, (answer, user) =>
        {
            user.FacebookId = answer.user.FacebookId;
            answer.provider.OnFBLoginReceived.Invoke(user.FacebookId);
        }, IsSingleRecord: true),
        new("GameplayMessage", (answer, rows) => answer.message = ReadRows<GameplayMessage>(rows).First(),
            (answer, _) => answer.provider.OnGameplayMessageReceived.Invoke(answer.message!), IsSingleRecord: true),
        new("UserHighScore", (answer, rows) => answer.user.UserArcadeLevelHighScores = [.. ReadRows<UserHighScore>(rows)], (answer, user) =>
        {
            foreach (var score in answer.user.UserArcadeLevelHighScores)
                if (user.UserArcadeLevelHighScores.Find(held => held.LevelId == score.LevelId) is { } held)
                    held.HighScore = score.HighScore;
                else
                    user.UserArcadeLevelHighScores.Add(score);
        }),
        StoredTable<List<UserChest>>("UserChest",
            user => ref user.UserChests, rows => [.. ReadRows<UserChest>(rows)], provider => provider.OnUserChestsUpdated),
        StoredTable<List<UserKit>>("UserKit",
            user => ref user.UserKits, rows => [.. ReadRows<UserKit>(rows)], provider => provider.OnUserKitsUpdated),

        new("UserChestItem", (answer, rows) => answer.pack = [.. ReadRows<UserChestItem>(rows)], (answer, _) =>
        {
            if (answer.pack.Length == 0) return;
            UnseenRewards.RememberPack(answer.pack);
            answer.provider.OnChestOpened.Invoke(answer.pack);
        }),
        ShownTable<StarterPackItem>("StarterPackItem", provider => provider.OnStarterPackClaimed),
        ShownTable<ItemUpgradeDetails>("ItemUpgradeDetails", provider => provider.OnItemsUpgraded),
        ShownTable<FreeItem>("FreeItem", provider => provider.OnFreeItems),
    ];

    /// <summary>Events to raise after a catalogue table was read, since screens wait for them.</summary>
    private static readonly Dictionary<string, Action<DataProvider>> CatalogueEvents = new()
    {
        ["BundleOfferProduct"] = provider => provider.OnBundleOffersUpdated.Invoke(),
        ["DailyDeal"] = provider => provider.OnDailyDealsUpdated.Invoke(),
        ["FreeGifts"] = provider => provider.OnFreeGiftsUpdated.Invoke(),
        ["FBSocialFriends"] = provider => provider.OnFBLeaderboardReceived.Invoke([.. ItemCollection.Instance.FacebookFriends]),
        ["OnlineUsersLeaderboard"] = provider =>
            provider.OnOnlineUsersLeaderboardReceived.Invoke([.. ItemCollection.Instance.OnlineFriends]),
        ["SocialMatchRecord"] = provider => provider.OnSocialMatchRecordsReceived.Invoke(),
        ["LeaderboardHighScore_Index"] = provider => provider.OnLeaderboardHighScoreIndexUpdated.Invoke(),
        ["LeaderboardLeague_Index"] = provider => provider.OnLeaderboardLeagueIndexUpdated.Invoke(),
        ["LeaderboardHighScore"] = provider => provider.OnLeaderboardHighScoreUpdated.Invoke(),
        ["LeaderboardKOWins"] = provider => provider.OnLeaderboardKOWinsUpdated.Invoke(),
        ["LeaderboardLeague_HighScore"] = provider => provider.OnLeaderboardLeague_HighScoresUpdated.Invoke(),
    };

    // --- Tables of the same kind ---

    /// <summary>Returns a reference to a field, so that a table can read the field and replace its value.</summary>
    private delegate ref T FieldOf<TOwner, T>(TOwner owner);

    /// <summary>
    /// Creates the table of the user's items of one kind. The event for a change contains only the last item of the table.
    /// </summary>
    private static UserTable UnlocksTable(string name, Kind kind, FieldOf<Unlocks, UserItem[]> fieldOf) => new(name,
        (answer, rows) => fieldOf(answer.user.Unlocked ??= new Unlocks()) = [.. ReadRows<UserItem>(rows)],
        (answer, user) =>
        {
            var items = fieldOf(user.Unlocked ??= new Unlocks()) = fieldOf(answer.user.Unlocked!);
            if (items.Length > 0) answer.provider.OnUnlockedItemChanged.Invoke((int)kind, items[^1]);
        });

    private static UserTable RecordTable<T>(string name, FieldOf<User, T?> fieldOf, Func<DataProvider, Listeners>? listeners = null)
        where T : class, new() =>
        StoredTable(name, fieldOf, rows => ReadRows<T>(rows).First(), listeners, isSingleRecord: true);

    /// <summary>Creates a table of a single record. Each row may contain only some of the record's fields.</summary>
    private static UserTable MergedRecordTable<T>(string name, FieldOf<User, T?> fieldOf, Func<DataProvider, Listeners> listeners)
        where T : class, new() =>
        StoredTable(name, fieldOf, rows => MergeRows(new T(), rows), listeners, isSingleRecord: true);

    private static UserTable ListTable<T>(string name, FieldOf<User, T[]> fieldOf,
        Func<DataProvider, Listeners>? listeners = null, Action<T>? prepare = null) where T : new() =>
        StoredTable(name, fieldOf, rows =>
        {
            T[] records = [.. ReadRows<T>(rows)];
            if (prepare is not null) Array.ForEach(records, prepare);
            return records;
        }, listeners);

    /// <summary>Creates a table whose rows replace the user's previous data.</summary>
    private static UserTable StoredTable<T>(string name, FieldOf<User, T> fieldOf, Func<string[], T> read,
        Func<DataProvider, Listeners>? listeners, bool isSingleRecord = false) =>
        new(name,
            (answer, rows) => fieldOf(answer.user) = read(rows),
            (answer, user) =>
            {
                fieldOf(user) = fieldOf(answer.user);
                listeners?.Invoke(answer.provider).Invoke();
            }, isSingleRecord);

    /// <summary>Creates a table of rewards that are shown once, but not stored with the user.</summary>
    private static UserTable ShownTable<T>(string name, Func<DataProvider, Listeners<T[]>> listeners) where T : new() => new(name,
        (answer, rows) => answer.shownRecords[name] = ReadRows<T>(rows).ToArray(),
        (answer, _) =>
        {
            if (answer.shownRecords[name] is T[] { Length: > 0 } records) listeners(answer.provider).Invoke(records);
        });

    private static IEnumerable<T> ReadRows<T>(string[] rows) where T : new() => rows.Select(row => JsonRecords.Read<T>(row));

    /// <summary>Reads all rows into one record. Later rows override earlier ones.</summary>
    private static T MergeRows<T>(T record, string[] rows) where T : notnull
    {
        foreach (var row in rows) JsonRecords.Read(row, record);
        return record;
    }
}
