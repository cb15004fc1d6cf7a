namespace FumbleStar;

/// <summary>The game's copy of all that the server stores about a user. Records are null until the server has sent them.</summary>
public sealed class User
{
    // --- Stages of the introduction for new users: values of NewUserStage, which begins at 0 ---

    /// <summary>Has played or skipped the lesson.</summary>
    public const int LessonDone = 1;

    /// <summary>Plays the first match, or is back from it to open a pack.</summary>
    public const int FirstMatchBegun = 2;

    /// <summary>Has opened that pack; then was shown the slots for packs; then the team.</summary>
    public const int FirstPackOpened = 3, PacksExplained = 4, TeamExplained = 5;

    /// <summary>Has finished the introduction. From now on, the menu shows news and rewards.</summary>
    public const int IntroductionDone = 6;

    /// <summary>True for common emblems: new users choose one of them.</summary>
    public static bool IsStarterEmblem(Item emblem) => emblem.Rarity <= (int)Item.ItemRarity.Common;

    public int Id;
    public string DisplayName = "";
    public string Flag = "";
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWriting)] public string Password = ""; // as the server returns it: held in memory alone
    public string DeviceId = "";
    public string FacebookId = "";
    public string GameCenterId = "";
    public string GoogleId = "";
    public int ActiveTeam; // TeamIndex of the team in use
    public string FirstName = ""; // the name under which the user's teams play
    public string SecondName = "";
    public int IconIndex;
    public int NewUserStage; // from 0 to IntroductionDone
    public int IAPs; // purchases made
    public int TargetedAds;
    public bool AllowRewardedAds;

    public List<UserTeam> userTeams = [];
    public Currency? Currency;
    public UserTournaments? TournamentStatus;
    public UserLeague? League;
    public UserChampionship[] Championships = [];
    public Opponent? opponent; // of the next match
    public Opponent? socialOpponent; // of the next match between friends
    public Stats? Stats;
    public UserStatus? Status;
    public UserDailyGift? userDailyGift;
    public UserFreeGifts? userFreeGifts;
    public UserClips? userClips;
    public List<UserHighScore> UserArcadeLevelHighScores = [];
    public Unlocks? Unlocked;
    public SoldItem[] SoldItems = []; // duplicates in the latest gift or bundle, which were turned into cash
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
