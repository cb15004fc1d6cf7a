namespace Orvane.Data;

/// <summary>Reward that the user gets for watching an advert; Forced for adverts without a reward.</summary>
public enum AdType
{
    None = -1,
    FreeCash = 1,
    DoubleCash = 2,
    Forced = 3, // advert without a reward, shown between two matches
    FreeGift = 4,
    FreeItem = 5,
    DailyPack = 6,
    SpeedUp = 7, // shortens the waiting time of a pack
}

/// <summary>What training improves in a player. The game always sends Level, and the server then raises all five stats.</summary>
public enum TrainingType { Level = 1, All = 2, Agility = 3, Speed = 4, Stamina = 5, Strength = 6, BallControl = 7, Energy = 8 }

/// <summary>Ids of the events and requests that the game sends to a server.</summary>
public enum EventID
{
    // Session events
    Login = 0, Logout = 1, SessionIdUpdated = 400, MatchIdUpdated = 401,

    // Match events
    GameMode = 2, GameType = 3, RequestOpponent = 5, MatchStart = 10, MatchEnd = 11, GameStart = 12, GameEnd = 13,
    Player1Scored = 20, Player2Scored = 21, Player1ScoredFieldGoal = 22, Player2ScoredFieldGoal = 23, CoinPickup = 25,
    MatchEndRushYards = 30, MatchEndPassYards = 31, MatchEndTackles = 32, MatchEndInterceptions = 33, MatchAborted = 180,

    // Events of cups, knockouts, kicking games and championships
    TournamentStart = 14, TournamentEnd = 15, ArcadeStart = 16, ArcadeEnd = 17, MiniGame_Start = 18, MiniGame_End = 19,
    MiniGame_Scored = 24, StartChampionship = 320, QuitChampionship = 321, ContinueChampionship = 322,
    RefreshChampionshipLives = 323,

    // User events
    DisplayNameChangeRequest = 8, UserFlagChangeRequest = 9, NotificationAcknowledged = 90, NewUserStageUpdated = 170,
    SetUserTargetedAds = 175, UserLevelUp = 225, RequestUserDelete = 300, RequestUserUpgrade = 301,
    RequestUserUnlockAllItems = 302, RequestUserUpgradeLevel = 303, GrantUserXP = 304, UserBalanceChange = 305,

    // Team and item events
    ItemCurrencyUnlockRequest = 50, ItemGoalUnlockRequest = 51, SaveUserKit = 65, LoadUserKit = 66,
    TeamPlayerChangeRequest = 70, TeamKitChangeRequest = 71, TeamNameChangeRequest = 72, TeamChangeRequest = 73,
    TeamChangePlayer12 = 74, TeamChangePlayer34 = 75, TeamChangeHelmetJersey = 76, TeamChangePantsBoots = 77,
    TeamSelectionRequest = 78, PlayerTrainRequest = 80, TeamUpgradeRequest = 87, ItemUpgrade = 220,

    // League, goal and leaderboard events
    LeaderboardArcadeRequest = 100, LeaderboardLeagueRequest = 101, RequestGoalStatus = 152, RequestLeagueStatus = 160,
    RequestLeagueRank = 161,

    // Events about friends
    SocialMatchRequest = 110, SocialMatchAccepted = 111, SocialMatchRejected = 112, SocialMatchWaitingToStart = 114,
    SocialMatchStarting = 115, SocialMatchEnding = 116, SocialMatchStatusRequest = 117, SocialMatchCancelled = 118,
    FacebookLogin = 120, FacebookLogout = 121, FacebookLeaderboardRequest = 122, OnlineUsersLeaderboardRequest = 130,
    GameplayMessageSendRequest = 140,

    // Reward and store events
    UserOpenedTDBox = 150, UserOpenedDailyGift = 151, UserOpenedDailyPack = 153, ChestUnlock = 200, ChestUnlockPaid = 201,
    ChestOpen = 202, TouchdownChestOpen = 203, ChestGift = 204, ChestUnlockSpeedup = 205, ChestRewardRequest = 206,
    StarterPackClaim = 210, RequestDailyDeals = 230, ClaimFreeGift = 240, RequestBundleOffers = 310, IAPStart = 40, IAPSuccess = 41,

    // Advert events
    AdvertStart = 60, AdvertComplete = 61, AdvertFailed = 62, AdvertSkipped = 63,
}
