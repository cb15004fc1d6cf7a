using System.Reflection;

namespace FumbleStar;

/// <summary>
/// Tables of the catalogue, and other tables from the server, such as leaderboards. Updates replace an array instead of changing it, so
/// loops over the old one aren't disturbed.
/// </summary>
public sealed class ItemCollection : Singleton<ItemCollection>
{
    public Player[] Players = [];
    public Helmet[] Helmets = [];
    public Jersey[] Jerseys = [];
    public Pants[] Pants = [];
    public Boots[] Boots = [];
    public Emblem[] Emblems = [];
    public EmblemVariant[] EmblemVariants = [];
    public Kit[] Kits = [];
    public Team[] OfflineTeams = []; // the catalogue's teams
    public Level[] Levels = [];
    public League[] Leagues = [];
    public LeagueGroupMember[] LeagueGroup = [];
    public Achievement[] Achievements = [];
    public Goal[] Goals = [];
    public GoalBundle[] GoalBundles = [];
    public GoalBundleItem[] GoalBundleItems = [];
    public Bundle[] Bundles = [];
    public BundleOffer[] BundleOffers = [];
    public BundleOfferProduct[] BundleOfferProducts = [];
    public Tournament[] Tournaments = [];
    public UserNotification[] Notifications = [];
    public MiniGame[] MiniGames = [];
    public Special[] Specials = [];
    public Play[] Plays = [];
    public Emote[] Emotes = [];
    public TeamUpgradeCost[] TeamUpgradeCosts = [];
    public XP[] XPs = [];
    public MOTD[] MOTDs = [];
    public BadWord[] BadWords = [];
    public BadWord[] BadWordExceptions = [];
    public Chest[] Chests = [];
    public ChestItem[] ChestItems = [];
    public DailyGift[] DailyGifts = [];
    public FreeGift[] FreeGifts = [];
    public VictoryReward[] VictoryRewards = [];
    public LeagueEndReward[] LeagueEndRewards = [];
    public Championship[] Championships = [];
    public ChampionshipStage[] ChampionshipStages = [];
    public ChampionshipReward[] ChampionshipRewards = [];
    public PlayerDraftDetails[] PlayerDraftDetails = []; // players whom the user can pick in the present draft
    public ChampionshipBowl[] ChampionshipBowls = [];
    public DailyDeal[] DailyDeals = [];
    public ItemUpgradeData[] ItemUpgradeData = [];
    public TrainingLevelSetting[] TrainingLevelSettings = [];
    public BehaviourSettings[] BehaviourSettings = [];
    public LevelSettings? LevelSettings;
    public LeagueDifficultyProbabilities[] LeagueDifficultyProbabilities = [];
    public AdaptiveDifficulty? AdaptiveDifficulty;
    public GameplayConfiguration? gameplayConfiguration;
    public LeaderboardHighScoreIndex[] LeaderboardHighScoreIndexes = [];
    public LeaderboardLeagueIndex[] LeaderboardLeagueIndexes = [];
    public LeaderboardHighScore[] LeaderboardHighScores = [];
    public LeaderboardHighScore[] LeaderboardKOWins = [];
    public LeaderboardLeague_HighScore[] LeaderboardLeague_HighScores = [];
    public LeaderboardLeagueTable[] LeaderboardLeagueTables = [];
    public LeaderboardArcadeLevelTable[] LeaderboardArcadeLevelHighScores = [];
    public SocialUser[] FacebookFriends = [];
    public SocialUser[] OnlineFriends = [];
    public SocialMatchRecord[] SocialMatchRecords = [];

    /// <summary>Returns the catalogue's players, kit or emblems; empty for other kinds of items.</summary>
    public Item[] TableOf(int itemType) => (Kind)itemType switch
    {
        Kind.Player => Players,
        Kind.Helmet => Helmets,
        Kind.Jersey => Jerseys,
        Kind.Pants => Pants,
        Kind.Boots => Boots,
        Kind.Emblem => Emblems,
        _ => [],
    };

    /// <summary>
    /// Replaces the array that holds records of this type, or appends to it. If there are several such arrays, uses the first.
    /// </summary>
    public void SetCollection(List<object> records, bool append)
    {
        var type = records[0].GetType();
        var tables = typeof(ItemCollection).GetFields(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly);
        var field = Array.Find(tables, field => field.FieldType.GetElementType() == type);
        if (field is null) return;
        var current = append ? (Array)field.GetValue(this)! : Array.CreateInstance(type, 0);
        var all = Array.CreateInstance(type, current.Length + records.Count);
        current.CopyTo(all, 0);
        ((System.Collections.ICollection)records).CopyTo(all, current.Length);
        field.SetValue(this, all);
    }
}
