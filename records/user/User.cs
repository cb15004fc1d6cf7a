namespace FumbleStar;

/// <summary>The game's copy of the user's data on the server. Records are null until the server has sent them.</summary>
public sealed class User
{
    // --- Values of NewUserStage: the stages of the introduction for new users, which begins at 0 ---

    /// <summary>Stage of a new user who has played or skipped the tutorial.</summary>
    public const int LessonDone = 1;

    /// <summary>Stage of a new user who plays the first match, or has finished it and must open a pack.</summary>
    public const int FirstMatchBegun = 2;

    /// <summary>
    /// Stages of a new user who has opened the pack from the first match (FirstPackOpened), then seen the explanation of the pack slots
    /// (PacksExplained), then that of the team screen (TeamExplained).
    /// </summary>
    public const int FirstPackOpened = 3, PacksExplained = 4, TeamExplained = 5;

    /// <summary>Stage of a user who has finished the introduction. From then on, the menu shows notifications and rewards.</summary>
    public const int IntroductionDone = 6;

    /// <summary>True for the emblems that new users can choose: all common ones.</summary>
    public static bool IsStarterEmblem(Item emblem) => emblem.Rarity <= (int)Item.ItemRarity.Common;

    public int Id;
    public string DisplayName = "";
    public string Flag = "";
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWriting)]
    public string Password = ""; // new password from the server; never written to a file
    public string DeviceId = "";
    public string FacebookId = "";
    public string GameCenterId = "";
    public string GoogleId = "";
    public int ActiveTeam; // TeamIndex of the active team
    public string FirstName = ""; // with SecondName, the name under which the active team plays
    public string SecondName = "";
    public int IconIndex;
    public int NewUserStage; // progress in the introduction to the game, from 0 to IntroductionDone
    public int IAPs; // number of purchases
    public int TargetedAds; // consent to targeted adverts: 0 not asked yet, 1 no, 2 yes
    public bool AllowRewardedAds;

    public List<UserTeam> userTeams = [];
    public Currency? Currency;
    public UserTournaments? TournamentStatus;
    public UserLeague? League;
    public UserChampionship[] Championships = [];
    public Opponent? opponent; // opponent of the next match
    public Opponent? socialOpponent; // opponent of the next match between friends
    public Stats? Stats;
    public UserStatus? Status;
    public UserDailyGift? userDailyGift;
    public UserFreeGifts? userFreeGifts;
    public UserClips? userClips;
    public List<UserHighScore> UserArcadeLevelHighScores = [];
    public Unlocks? Unlocked;
    public SoldItem[] SoldItems = []; // latest duplicates, for which the user got cash instead
    public UserAchievement[] Achievements = [];
    public UserGoal[] Goals = [];
    public UserGoalBundle? userGoalBundle;
    public UserSpecial[] Specials = [];
    public UserPlay[] Plays = [];
    public List<UserNotification> Notifications = [];
    public UserMiniGame[] UserMiniGames = [];
    public List<UserChest> UserChests = [];
    public List<UserKit> UserKits = [];
    public List<int> CompletedChampionships = [];
    public List<int> CompletedBowls = [];
}
