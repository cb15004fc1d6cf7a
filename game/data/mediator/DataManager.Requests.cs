namespace Orvane.Data;

/// <summary>
/// What screens ask for. A method is named after who calls it and raises an event for the back-end that serves it;
/// while there is none, nothing happens. What comes of a request arrives as an update.
/// </summary>
public sealed partial class DataManager
{
    public delegate void NameChangeEvent(string firstName, string secondName, int iconIndex);
    public delegate void SaveUserKitEvent(int userKitIndex, int helmetId, int jerseyId, int pantsId, int bootsId);
    public delegate void TeamChangeEvent(int teamIndex, int player1, int player2, int player3, int helmetId, int jerseyId, int pantsId, int bootsId, int emblemId, int emblemVariant);

    /// <summary>Acknowledges each notification once, however many screens have shown it.</summary>
    public bool preventResendingNotificationAcknowledgements;

    // --- The session ---

    public static event Action? OnRequestRelogin, OnRequestUserDelete, OnRequestUserUpgrade, OnRequestUserUpgradeLevel, OnRequestUserUnlockAllItems;
    public static event Action<string>? OnSessionIdUpdated, OnMatchIdUpdated;

    public void RequestRelogin() => OnRequestRelogin?.Invoke();
    public void RequestUserDelete() => OnRequestUserDelete?.Invoke();
    public void RequestUserUpgrade() => OnRequestUserUpgrade?.Invoke();
    public void RequestUserLevelUpgrade() => OnRequestUserUpgradeLevel?.Invoke();
    public void RequestUserUnlockAllItems() => OnRequestUserUnlockAllItems?.Invoke();
    public void KVTarrobe_SessionIdUpdated(string sessionId) => OnSessionIdUpdated?.Invoke(sessionId);
    public void KVTarrobe_MatchIdUpdated(string matchId) => OnMatchIdUpdated?.Invoke(matchId);

    // --- The match ---

    public static event Action? OnGameStart, OnCurrentMatchAborted;
    public static event Action<int>? OnGameModeSet;
    public static event Action<int, int>? OnGameTypeSet, OnCurrentMatchStarted, OnOpponentRequest, OnCoinPickup;
    public static event Action<int, TeamMatchStats>? OnCurrentMatchEnded;
    public static event Action<Direction, PlayerController>? OnPlayerScored, OnPlayerFieldGoal;
    public static event Action<GameplayMessage>? OnGameplayMessageSendRequest;

    public void LoadingManager_OnGameTypeSet(int gameType, int levelId) => OnGameTypeSet?.Invoke(gameType, levelId);
    public void LoadingManager_OnGameModeSet(int gameMode) => OnGameModeSet?.Invoke(gameMode);
    public void MenuController_OnOpponentRequest(int gameType, int id) => OnOpponentRequest?.Invoke(gameType, id);
    public void CurrentGame_OnCurrentMatchStarted(int gameType, int levelId) => OnCurrentMatchStarted?.Invoke(gameType, levelId);
    public void CurrentGame_OnCurrentMatchEnded(int winner, TeamMatchStats teamMatchStats) => OnCurrentMatchEnded?.Invoke(winner, teamMatchStats);
    public void CurrentGame_OnCurrentMatchAborted() => OnCurrentMatchAborted?.Invoke();
    public void LevelController_OnGameStart() => OnGameStart?.Invoke();
    public void LevelController_OnPlayerScored(Direction direction, PlayerController player) => OnPlayerScored?.Invoke(direction, player);
    public void LevelController_OnPlayerFieldGoal(Direction direction, PlayerController player) => OnPlayerFieldGoal?.Invoke(direction, player);
    public void Gameplay_OnCoinPickup(int type, int quantity) => OnCoinPickup?.Invoke(type, quantity);
    public void GameplayMessageController_SendGameplayMessage(GameplayMessage message) => OnGameplayMessageSendRequest?.Invoke(message);

    // --- The user ---

    public static event Action<string>? OnDisplayNameChangeRequest, OnFlagChangeRequest;
    public static event Action<int>? OnNewUserStageUpdated, OnNotificationAcknowledged, OnSetUserTargetedAds, OnGrantUserXP;
    public static event Action<int, int>? OnUserBalanceChange;
    public static event Action? OnUserLevelUpRequest;

    public void NewUserPanelController_OnDisplayNameChanged(string displayName) => OnDisplayNameChangeRequest?.Invoke(displayName);
    public void NewUserPanelController_OnFlagChanged(string flag) => OnFlagChangeRequest?.Invoke(flag);
    public void SetUserTargetedAds(int value) => OnSetUserTargetedAds?.Invoke(value);
    public void GrantUserXP(int xpIncrease) => OnGrantUserXP?.Invoke(xpIncrease);
    public void CurrentUser_OnUserBalanceChange(int cashChange, int coinChange) => OnUserBalanceChange?.Invoke(cashChange, coinChange);
    public void UserLevelUpController_OnUserLevelUp() => OnUserLevelUpRequest?.Invoke();

    public void UserNotificationManager_OnNewUserStageUpdated(int stage)
    {
        if (Debugging) EngineLog.Message(Log.Message(this, $"Sending New User Stage Updated to Server, Stage : {stage}"));
        OnNewUserStageUpdated?.Invoke(stage);
    }

    public void UserNotificationManager_OnNotificationAcknowledged(int notificationId)
    {
        if (Debugging) EngineLog.Message(Log.Message(this, $"Sending Notification Acknowledgement to Server, Id : {notificationId}"));
        var acknowledged = preventResendingNotificationAcknowledgements ? UserNotificationManager.instance?.acknowledgedNotificationIds : null;
        if (acknowledged is not null && acknowledged.Contains(notificationId))
        {
            if (Debugging) EngineLog.Message(Log.Message(this, $"Notification Id: {notificationId} has already been acknowledged. Skipping request..."));
            return;
        }
        if (OnNotificationAcknowledged is not { } send) return; // Nobody is there to send it, so it has to be tried again.
        send(notificationId);
        acknowledged?.Add(notificationId);
    }

    // --- Teams and items ---

    public static event TeamChangeEvent? OnTeamChangeRequest;
    public static event NameChangeEvent? OnTeamNameChanged;
    public static event SaveUserKitEvent? OnSaveUserKit;
    public static event Action<int>? OnTeamSelectionRequest, OnLoadUserKit;
    public static event Action<string>? OnTeamUpgradeRequest;
    public static event Action<int, int>? OnTeamPlayerChangeRequest, OnTeamKitChangeRequest, OnItemCurrencyUnlockRequest;
    public static event Action<int, string>? OnUpgradeItemRequest;
    public static event Action<TrainingType, string>? OnPlayerTrainRequest;

    public void TeamMenuController_OnTeamChangeRequest(int teamIndex, int player1, int player2, int player3, int helmetId, int jerseyId, int pantsId, int bootsId, int emblemId, int emblemVariant) =>
        OnTeamChangeRequest?.Invoke(teamIndex, player1, player2, player3, helmetId, jerseyId, pantsId, bootsId, emblemId, emblemVariant);
    public void TeamMenuController_OnTeamPlayerChangeRequest(int existingPlayerIndex, int newPlayerId) => OnTeamPlayerChangeRequest?.Invoke(existingPlayerIndex, newPlayerId);
    public void TeamMenuController_OnTeamKitChangeRequest(int kitType, int kitId) => OnTeamKitChangeRequest?.Invoke(kitType, kitId);
    public void TeamMenuController_OnSaveUserKit(int userKitIndex, int helmetId, int jerseyId, int pantsId, int bootsId) => OnSaveUserKit?.Invoke(userKitIndex, helmetId, jerseyId, pantsId, bootsId);
    public void TeamMenuController_OnLoadUserKit(int userKitIndex) => OnLoadUserKit?.Invoke(userKitIndex);
    public void ChangeNamePanelController_OnTeamNameChanged(string firstName, string secondName, int iconIndex) => OnTeamNameChanged?.Invoke(firstName, secondName, iconIndex);
    public void TeamSelection_OnTeamSelectionRequest(int activeTeamId) => OnTeamSelectionRequest?.Invoke(activeTeamId);
    public void TeamSelectController_OnTeamUpgradeRequest(string teamShortCode) => OnTeamUpgradeRequest?.Invoke(teamShortCode);
    public void PlayerTrainingController_OnPlayerTrainRequest(TrainingType trainingType, string trainingData) => OnPlayerTrainRequest?.Invoke(trainingType, trainingData);
    public void LockedItemPanelController_OnItemCurrencyUnlockRequest(int itemType, int itemId) => OnItemCurrencyUnlockRequest?.Invoke(itemType, itemId);
    public void TeamController_OnItemUpgradeRequest(int itemType, string shortcode) => OnUpgradeItemRequest?.Invoke(itemType, shortcode);
    public void UpgradeItem(int itemType, string shortCode) => OnUpgradeItemRequest?.Invoke(itemType, shortCode);

    // --- Competitions ---

    public static event Action? OnRequestLeagueStatus, OnRequestLeagueRank, OnRequestGoalStatus, OnArcadeGameEnd;
    public static event Action? OnQuitChampionship, OnContinueChampionship, OnRefreshChampionshipLives;
    public static event Action<int>? OnActiveTournamentSet, OnArcadeGameStart, OnStartChampionship, OnMiniGameStart;
    public static event Action<string>? OnPlayersDrafted; // their Ids between commas
    public static event Action<int, int>? OnMiniGameScored, OnMiniGameEnd;

    public void UserLeagueController_RequestLeagueStatus() => OnRequestLeagueStatus?.Invoke();
    public void UserLeagueController_RequestLeagueRank() => OnRequestLeagueRank?.Invoke();
    public void ChallengesController_OnRequestGoalStatus() => OnRequestGoalStatus?.Invoke();
    public void TournamentMenuController_OnActiveTournamentSet(int activeTournamentId) => OnActiveTournamentSet?.Invoke(activeTournamentId);
    public void ArcadeMenuController_OnArcadeStart(int levelId) => OnArcadeGameStart?.Invoke(levelId);
    public void MatchEndKOController_OnArcadeEnd() => OnArcadeGameEnd?.Invoke();
    public void ChampionshipController_StartChampionship(int championshipId) => OnStartChampionship?.Invoke(championshipId);
    public void ChampionshipController_QuitChampionship() => OnQuitChampionship?.Invoke();
    public void ChampionshipController_ContinueChampionship() => OnContinueChampionship?.Invoke();
    public void DraftMenuController_OnPlayersDrafted(IEnumerable<int> playerIds) => OnPlayersDrafted?.Invoke(string.Join(',', playerIds));
    public void ChampionshipController_RefreshChampionshipLives() => OnRefreshChampionshipLives?.Invoke();
    public void MiniGameController_OnMiniGameScored(int miniGameId, int miniGameScore) => OnMiniGameScored?.Invoke(miniGameId, miniGameScore);
    public void MiniGameController_OnMiniGameEnd(int miniGameId, int miniGameScore) => OnMiniGameEnd?.Invoke(miniGameId, miniGameScore);

    public void MiniGameController_OnMiniGameStart(int miniGameId)
    {
        if (Debugging) EngineLog.Message(Log.Message(this, $"Sending MiniGame Start to Server, MiniGame Id: {miniGameId}"));
        OnMiniGameStart?.Invoke(miniGameId);
    }

    // --- Friends ---

    public static event Action<int>? OnSocialMatchRequest;
    public static event Action? OnSocialMatchStatusRequest, OnSocialMatchAccepted, OnSocialMatchRejected, OnSocialMatchWaitingToStart;
    public static event Action? OnSocialMatchStarting, OnSocialMatchEnding, OnSocialMatchCancelled, OnOnlineUsersLeaderboardRequest;
    public static event Action<string>? OnLoginFBID, OnLogoutFBID;
    public static event Action<List<string>>? OnGetFBFriendLeaderboard;

    public void CurrentSocialMatch_OnSocialMatchRequest(int requestedOpponentId) => OnSocialMatchRequest?.Invoke(requestedOpponentId);
    public void CurrentSocialMatch_OnSocialMatchStatusRequest() => OnSocialMatchStatusRequest?.Invoke();
    public void CurrentSocialMatch_OnSocialMatchAccepted() => OnSocialMatchAccepted?.Invoke();
    public void CurrentSocialMatch_OnSocialMatchRejected() => OnSocialMatchRejected?.Invoke();
    public void CurrentSocialMatch_OnSocialMatchWaitingToStart() => OnSocialMatchWaitingToStart?.Invoke();
    public void CurrentSocialMatch_OnSocialMatchStarting() => OnSocialMatchStarting?.Invoke();
    public void CurrentSocialMatch_OnSocialMatchEnding() => OnSocialMatchEnding?.Invoke();
    public void CurrentSocialMatch_OnSocialMatchCancelled() => OnSocialMatchCancelled?.Invoke();
    public void FBLogin_LoginFBID(string facebookID) => OnLoginFBID?.Invoke(facebookID);
    public void FBLogin_LogoutFBID(string facebookID) => OnLogoutFBID?.Invoke(facebookID);
    public void FBLogin_GetFBFriendLeaderboard(List<string> friendIDs) => OnGetFBFriendLeaderboard?.Invoke(friendIDs);
    public void OnlineUsersLeaderboardRequest() => OnOnlineUsersLeaderboardRequest?.Invoke();

    // --- Rewards and the store ---

    public static event Action<int>? OnChestUnlockRequest, OnChestOpenRequest, OnChestUnlockSpeedupRequest; // a UserChest's Id
    public static event Action<int>? OnChestGiftRequest, OnChestRewardRequest; // a Chest's Id
    public static event Action<int, int>? OnPaidChestUnlockRequest;
    public static event Action<int>? OnUserOpenedDailyGift;
    public static event Action? OnTouchdownChestOpenRequest, OnStarterPackClaimRequest, OnUserOpenedTDBox, OnUserOpenedDailyPack;
    public static event Action? OnUserClaimedFreeGift, OnDailyDealsRequest, OnBundleOffersRequest;

    public void ChestController_OnChestUnlockRequest(int id) => OnChestUnlockRequest?.Invoke(id);
    public void ChestController_OnPaidChestUnlockRequest(int id, int price) => OnPaidChestUnlockRequest?.Invoke(id, price);
    public void ChestController_OnChestOpenRequest(int id) => OnChestOpenRequest?.Invoke(id);
    public void ChestController_OnTouchdownChestOpenRequest() => OnTouchdownChestOpenRequest?.Invoke();
    public void ChestController_OnChestGiftRequest(int chestId) => OnChestGiftRequest?.Invoke(chestId);
    public void ChestController_OnChestRewardRequest(int chestId) => OnChestRewardRequest?.Invoke(chestId);
    public void ChestController_OnChestUnlockSpeedupRequest(int chestId) => OnChestUnlockSpeedupRequest?.Invoke(chestId);
    public void ClaimStarterPack() => OnStarterPackClaimRequest?.Invoke();
    public void TDBoxController_OnUserOpenedTDBox() => OnUserOpenedTDBox?.Invoke();
    public void DailyGiftController_OnUserOpenedDailyGiftBox(int boxNumber) => OnUserOpenedDailyGift?.Invoke(boxNumber);
    public void FreeGiftController_OnUserClaimedFreeGift() => OnUserClaimedFreeGift?.Invoke();
    public void StoreController_UserOpenedDailyPack() => OnUserOpenedDailyPack?.Invoke();
    public void StoreController_RequestDailyDeals() => OnDailyDealsRequest?.Invoke();
    public void BundleOffersController_OnBundleOffersRequest() => OnBundleOffersRequest?.Invoke();
}
