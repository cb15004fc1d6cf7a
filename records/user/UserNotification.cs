namespace FumbleStar;

/// <summary>A notification from the server. The game confirms it after it was shown.</summary>
public sealed class UserNotification
{
    public enum UserNotificationType
    {
        NewHighScore = 1,
        LeagueTop100 = 2,
        ArcadeTop100 = 3,
        TournamentResult = 4,
        LeaguePromotion = 5,
        FriendChallenged = 6,
        FriendNewHighScore = 7,
        BalanceChange = 8,
        NewMiniGameHighScore = 9,
        ArcadeTop100KOWins = 10,
        NewUser = 11,
        TrainPlayer = 12,
        ShowForcedAd = 13,
        LeagueHighScore = 14,
        LeagueTop100Points = 15,
        AchievementReached = 16,
        ArcadeLevelTop100 = 17,
        UserLevelUp = 18,
        LeagueDemotion = 19,
        LeaguesClosed = 20,
        LeaguesOpen = 21,
        TDBoxOpened = 22,
        DailyGiftBoxOpened = 23,
        LeagueResult = 24,
        GoalComplete = 25,
        GoalExpired = 26,
        ShowAd = 27,
        ChestOpened = 28,
        NewChest = 29,
    }

    public int Id, UserId;
    public UserNotificationType Type;
    public string Data = ""; // comma-separated values
    [JsonIgnore] public bool Processed; // true after the game has shown and confirmed the notification
}
