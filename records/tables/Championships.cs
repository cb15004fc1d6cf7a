namespace FumbleStar;

/// <summary>A championship: several stages in a row, each unlocked by the one before.</summary>
public sealed class Championship
{
    public int Id, Index; // Index is the position in menus
    public string ShortCode = "", Name = "";
    public int ExpirationHours, EntryFee, ContinueCost;
    public ChampionshipStage[] Stages = [];
}

public enum StageType { Match = 0, Cup = 1, Prize = 2, Draft = 3 }

public sealed class ChampionshipStage
{
    public int Id, ChampionshipId;
    public int Index; // position within the championship, from 0
    public string Name = "";
    public int StageType; // value of enum StageType
    public int UseGap; // 1 for a gap before the stage in menus; the game doesn't use it
    public int EntryFee;
    public int LevelId; // Id of the stadium
    public int RewardType, RewardQuantity;

    public Bundle.BundleItemType RewardKind => (Bundle.BundleItemType)RewardType;

    /// <summary>True if the stage is a match, which must be won. Other stages give a prize or a draft.</summary>
    public bool IsMatch => (StageType)StageType is FumbleStar.StageType.Match or FumbleStar.StageType.Cup;
}

/// <summary>Prize for a championship stage. Replaces the stage's usual reward until the user has the item.</summary>
public sealed class ChampionshipReward
{
    public int ChampionshipId;
    public int UserChampionshipId; // Id of the UserChampionship; 0 if the user isn't in that championship
    public int StageIndex; // position of the stage within the championship, from 0
    public int RewardType, RewardId, RewardQuantity;

    public Bundle.BundleItemType RewardKind => (Bundle.BundleItemType)RewardType;
}

/// <summary>A player whom the user can pick at a draft, which is a stage of a championship.</summary>
public sealed class PlayerDraftDetails
{
    public const int MaxPicks = 4; // players whom a user can pick in one draft

    public int playerId;
    public int draftPosition; // position on the draft board, from 1
    public int cost; // price in coins
}

public sealed class ChampionshipBowl
{
    public int Id, Index;
    public string ShortCode = "", Name = "";
    public int RewardCoins;
}

/// <summary>A group of stages within a championship. The game doesn't use it.</summary>
public sealed class Conference
{
    public int Id, ChampionshipId, Index;
    public string ShortCode = "", Name = "", EmblemName = "";
    public int Color;
}

/// <summary>
/// A stage of a conference, and its position on the conference's map. The game doesn't use it: its championships have a
/// <see cref="ChampionshipStage"/> for each stage.
/// </summary>
public sealed class Stage
{
    public int Id, ConferenceId;
    public string ShortCode = "", RewardBundleShortCode = "";
    public float NormalizedX, NormalizedY;
}

/// <summary>The game doesn't use this record: its cups are <see cref="Tournament"/>s.</summary>
public sealed class Cup
{
    public int Id, Index;
    public string ShortCode = "", Name = "", EmblemName = "";
}

/// <summary>A cup: four matches in a row, each with its own stadium and opponent.</summary>
public sealed class Tournament
{
    public const int Games = 4;

    public int Id;
    public string ShortCode = "", Name = "";
    public int EntryFeeCash, EntryFeeCoins, PrizeCash;
    public string Level1 = "", Level2 = "", Level3 = "", Level4 = "";
    public int AILevel1, AILevel2, AILevel3, AILevel4;
    public string Team1 = "", Team2 = "", Team3 = "", Team4 = "";
    public string Emblem = "", Trophy = "";
    public int PrizeChest; // Id of a pack that the winner gets in addition
}
