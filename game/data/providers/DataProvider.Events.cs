namespace Orvane.Data;

/// <summary>Events of a back-end.</summary>
public abstract partial class DataProvider
{
    public Listeners<object, DataEventArgs> OnConnected { get; } = new();
    public Listeners<object, DataEventArgs> OnConnectionFailed { get; } = new();
    public readonly Listeners<string> LoginStatusUpdate = new(); // text for the label that shows the progress of the login

    // --- The user ---

    public readonly Listeners OnUserUpdated = new(); // raised last, once for all changes of the user's data that came together
    public readonly Listeners OnDisplayNameUpdated = new(), OnFlagUpdated = new(), OnCurrencyChanged = new();
    public readonly Listeners OnUserStatusUpdated = new(), OnUserStatsUpdated = new(), OnUserNotificationsUpdated = new();
    public readonly Listeners<UserMatchStats, Stats?> OnUserMatchStatsUpdated = new();

    // --- Teams and items ---

    public readonly Listeners<string, string, int> OnTeamStatusUpdated = new(); // names and TeamIndex of the active team
    public readonly Listeners<int> OnTeamChanged = new(); // raised after the upgrade of a team; the argument is its TeamIndex
    public readonly Listeners<UserTeam> OnUserTeamUpdated = new();
    public readonly Listeners<UserPlayer> OnPlayerTrained = new();
    public readonly Listeners<ItemUpgradeDetails[]> OnItemsUpgraded = new();
    public readonly Listeners<int, UserItem> OnUnlockedItemChanged = new(); // the first argument is a Kind
    public readonly Listeners<int> OnUnlockedPlayersChanged = new(), OnUnlockedHelmetsChanged = new(), OnUnlockedJerseysChanged = new();
    public readonly Listeners<int> OnUnlockedPantsChanged = new(), OnUnlockedBootsChanged = new(), OnUnlockedEmblemsChanged = new();
    public readonly Listeners OnUserSpecialsChanged = new(), OnUserPlaysChanged = new(), OnUserKitsUpdated = new();

    // --- Opponents (strings and int are the team's first name, second name and icon) ---

    public readonly Listeners<string, string, int> OnOpponentTeamStatusUpdated = new(), OnSocialOpponentTeamStatusUpdated = new();
    public readonly Listeners OnOpponentTeamUpdated = new(), OnSocialOpponentTeamUpdated = new();

    // --- Competitions ---

    public readonly Listeners OnLeagueGroupUpdated = new(), OnUserLeagueUpdated = new();
    public readonly Listeners OnTournamentStatusChanged = new(), OnUserChampionshipsUpdated = new();
    public readonly Listeners OnUserAchievementsUpdated = new(), OnUserGoalsUpdated = new();
    public readonly Listeners OnUserGoalBundleUpdated = new(), OnUserMiniGamesUpdated = new();

    // --- Leaderboards ---

    public readonly Listeners OnLeaderboardHighScoreIndexUpdated = new(), OnLeaderboardLeagueIndexUpdated = new();
    public readonly Listeners OnLeaderboardHighScoreUpdated = new(), OnLeaderboardKOWinsUpdated = new();
    public readonly Listeners OnLeaderboardLeague_HighScoresUpdated = new(), OnLeaderboardLeagueUpdated = new();
    public readonly Listeners OnLeaderboardArcadeLevelUpdated = new();

    // --- Friends ---

    public readonly Listeners<string> OnFBLoginReceived = new(); // the user's id in the social network
    public readonly Listeners OnFBLogoutReceived = new();
    public readonly Listeners<List<SocialUser>> OnFBLeaderboardReceived = new(), OnOnlineUsersLeaderboardReceived = new();
    public readonly Listeners OnSocialMatchStatusUpdated = new(), OnSocialMatchRecordsReceived = new();
    public readonly Listeners<SocialMatchStatus> OnSocialMatchStatusReceived = new(); // raised before OnSocialMatchStatusUpdated
    public readonly Listeners<GameplayMessage> OnGameplayMessageReceived = new();

    // --- Rewards and the store ---

    public readonly Listeners OnUserChestsUpdated = new(), OnUserDailyGiftUpdated = new();
    public readonly Listeners OnFreeGiftsUpdated = new(), OnUserFreeGiftsUpdated = new();
    public readonly Listeners<UserChestItem[]> OnChestOpened = new();
    public readonly Listeners<StarterPackItem[]> OnStarterPackClaimed = new();
    public readonly Listeners<FreeItem[]> OnFreeItems = new();
    public readonly Listeners OnDailyDealsUpdated = new(), OnBundleOffersUpdated = new();
    public readonly Listeners OnBundleOffersRequest = new(); // makes the DataManager request the promotions

    // --- Requests that a provider has received. The mediator doesn't pass them on. ---

    public readonly Listeners<int> OnSocialMatchRequest = new(), OnNewUserStageUpdated = new();
    public readonly Listeners<int, int> OnCoinPickup = new();
    public readonly Listeners<string> OnDisplayNameChangeRequest = new(), OnUserFlagChangeRequest = new(), OnTeamUpgradeRequest = new();
    public readonly Listeners<string> OnLoginFBID = new(), OnLogoutFBID = new();
    public readonly Listeners OnDailyDealsRequest = new(), OnOnlineUsersLeaderboardRequest = new();
    public readonly Listeners<List<string>> OnGetFBFriendLeaderboard = new();
}
