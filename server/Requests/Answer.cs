using System.Text.Encodings.Web;
using System.Text.Json;

namespace Server;

/// <summary>Writes the server's answers: JSON tables, separated by semicolons, in the order that the game needs.</summary>
public static class Answer
{
    private static readonly JsonSerializerOptions Unescaped = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>
    /// Tables that depend on the user, in the order in which they are sent. "User" resets the user's data in the game, so tables with this
    /// data follow it.
    /// </summary>
    private static readonly (string Table, Func<RequestContext, IEnumerable<object>> Records)[] Tables =
    [
        ("League", context => context.Season.LeaguesToSend),
        ("DailyDeal", context => context.DailyDeals.DealsToSend),
        ("BundleOffer", context => context.Promotions.Running),
        ("BundleOfferProduct", context => context.Promotions.Products),
        ("LeaderboardHighScore", context => context.Leaderboards.HighScores),
        ("LeaderboardKOWins", context => context.Leaderboards.KnockoutWins),
        ("LeaderboardHighScore_Index", context => context.Leaderboards.StadiumIndex),
        ("LeaderboardLevelTables", context => context.Leaderboards.StadiumTables),
        ("LeaderboardLeague_Index", context => context.Leaderboards.LeagueIndex),
        ("LeaderboardLeagueTables", context => context.Leaderboards.LeagueTables),
        ("User", context => context.SentRecords("User")),
        ("UserName", context => [new UserName { DisplayName = context.Account.DisplayName, Flag = context.Account.Flag }]),
        ("UserTeamStatus", context => [context.Teams.Status]),
        ("UserPlayers", context => context.Players.RecordsToSend),
        ("UserTeam", context => context.TeamRows.RecordsToSend),
        ("UnlockedPlayers", context => context.Owned(Kind.Player)),
        ("UnlockedHelmets", context => context.Owned(Kind.Helmet)),
        ("UnlockedJerseys", context => context.Owned(Kind.Jersey)),
        ("UnlockedPants", context => context.Owned(Kind.Pants)),
        ("UnlockedBoots", context => context.Owned(Kind.Boots)),
        ("UnlockedEmblems", context => context.Owned(Kind.Emblem)),
        ("UnlockedLevels", context => context.Owned(Kind.Level)),
        ("UnlockedTeams", context => context.Owned(Kind.Team)),
        ("UserCurrency", context => [context.Wallet.ShownBalance]),
        ("UserStats", context => [context.Stats]),
        ("UserMatchStats", context => context.SentRecords("UserMatchStats")),
        ("UserStatus", context => [context.Status]),
        ("UserLeague", context => [context.Season.Standing]),
        ("LeagueGroup", context => context.Season.Group),
        ("UserTournaments", context => [context.Cup]),
        ("UserTrophiesBowl", context => context.CupTrophies),
        ("ChampionshipReward", context => context.Championships.Prizes),
        ("UserChampionship", context => context.Championships.ChampionshipsToSend),
        ("PlayerDraftDetails", context => context.DraftOffers),
        ("UserGoalBundle", context => [context.Challenge]),
        ("UserGoals", context => context.Goals),
        ("UserAchievement", context => context.AchievementRows),
        ("UserSpecial", context => context.Specials),
        ("UserPlay", context => context.Plays),
        ("UserDailyGift", context => [context.Gifts.Daily]),
        ("UserFreeGifts", context => [context.Gifts.Free]),
        ("UserClips", context => [context.Adverts.AdvertsToSend]),
        ("UserChest", context => context.Packs.PacksToSend),
        ("UserKit", context => context.Kits),
        ("UserHighScore", context => context.HighScores.RecordsToSend),
        ("UserMiniGame", context => context.MiniGameRows),
        ("UserPurchases", context => context.SentRecords("UserPurchases")),
        ("SoldItem", context => context.LatestSold),
        ("UserChestItem", context => context.LatestPack),
        ("StarterPackItem", context => context.SentRecords("StarterPackItem")),
        ("FreeItem", context => context.SentRecords("FreeItem")),
        ("ItemUpgradeDetails", context => context.SentRecords("ItemUpgradeDetails")),
        ("UserNotifications", context => context.Notifications.RecordsToSend),
        ("FBSocialFriends", _ => []),
        ("OnlineUsersLeaderboard", context => context.Friendlies.RivalsInGroup),
        ("SocialOpponentName", context => [context.Friendlies.Opponent.Name]),
        ("SocialOpponentTeamStatus", context => [context.Friendlies.Opponent.Status]),
        ("SocialOpponentUserPlayers", context => context.Friendlies.Opponent.Players),
        ("SocialOpponentTeam", context => [context.Friendlies.Team]),
        ("SocialMatchStatus", context => [context.SocialMatch]),
        ("OpponentName", context => [context.Opponents.Name]),
        ("OpponentTeamStatus", context => [context.Opponents.Status]),
        ("OpponentUserPlayers", context => context.Opponents.Players),
        ("OpponentTeam", context => [context.Opponents.Team]),
    ];

    /// <summary>Tables with results of the current request, such as the pay for a match. They aren't stored.</summary>
    private static readonly string[] OneTimeTables =
        ["UserMatchStats", "UserPurchases", "StarterPackItem", "FreeItem", "ItemUpgradeDetails"];

    /// <summary>Tables that a login doesn't send, such as results of single requests and the state of championships.</summary>
    private static readonly string[] NotAtLogin =
    [
        .. OneTimeTables, "UserName", "ChampionshipReward", "UserChampionship", "PlayerDraftDetails",
        "FBSocialFriends", "OnlineUsersLeaderboard",
        "SocialOpponentName", "SocialOpponentTeamStatus", "SocialOpponentUserPlayers", "SocialOpponentTeam", "SocialMatchStatus",
    ];

    /// <summary>Answers a login with the catalogue tables that the game needs, and with the user's data.</summary>
    /// <param name="timestamps">Time of the newest row in each of the game's tables, such as "Player=1585147061,Play=0".</param>
    public static string ForLogin(RequestContext context, string timestamps) => string.Join(';',
    [
        .. Catalogue.NewerThan(timestamps).Select(newer => ToJson(newer.Table, newer.Rows)),
        .. context.Catalogue.LoginTables.Select(table => WriteTable(table.Key, table.Value)),
        .. Tables.Where(entry => !NotAtLogin.Contains(entry.Table)).Select(entry => WriteTable(entry.Table, entry.Records(context))),
    ]);

    /// <summary>
    /// Answers an event with all changed tables and those that the game waits for. UserTournaments clears the trophies in the game, so
    /// UserTrophiesBowl is always sent with it.
    /// </summary>
    public static string ForEvent(RequestContext context) => string.Join(';',
        from entry in Tables
        where context.MustSend(entry.Table) || entry.Table == "UserTrophiesBowl" && context.MustSend("UserTournaments")
        select WriteTable(entry.Table, entry.Records(context)));

    /// <summary>
    /// Updates a stored answer before it is sent again. Keeps the results of the repeated request, such as the pay for a match. Writes the
    /// user's other tables anew, as they may have changed since.
    /// </summary>
    public static string Refresh(string answer, RequestContext context) => string.Join(';',
        from table in answer.Split(';')
        let known = Array.Find(Tables, entry => table.StartsWith($"{{\"TableName\":\"{entry.Table}\""))
        select known.Table is null || OneTimeTables.Contains(known.Table) ? table : WriteTable(known.Table, known.Records(context)));

    /// <summary>Writes records as one table.</summary>
    public static string WriteTable(string table, IEnumerable<object> records) => ToJson(table, records.Select(JsonRecords.Write));

    /// <summary>Writes a table as JSON. Semicolons in texts are escaped, since they separate tables.</summary>
    private static string ToJson(string table, IEnumerable<string> rows) =>
        JsonSerializer.Serialize(new { TableName = table, Items = rows }, Unescaped).Replace(";", "\\u003b");
}
