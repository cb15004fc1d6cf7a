namespace FumbleStar;

/// <summary>One level of a user, and what reaching the next one is worth.</summary>
public sealed class XP : IVersioned
{
    public int Id;
    public long Timestamp;
    public int Level; // from 1
    public int PreviousLevelXP, NextLevelXP; // from the first up to the second, exclusive; NextLevelXP is 0 for the last level
    public int RewardCash, RewardCoins, RewardChestId;

    int IVersioned.Id => Id;
    long IVersioned.Timestamp => Timestamp;
}

/// <summary>What it takes to bring a player of one rarity to a level, and what it gives.</summary>
public sealed class ItemUpgradeData
{
    public int Id, Rarity, Level;
    public int Quantity; // cards of the player
    public int Stats; // how many stats share the increase
    public int Increase;
    public int Cost, XPReward;
}

/// <summary>An item that has just been upgraded.</summary>
public sealed class ItemUpgradeDetails
{
    public int ItemType, ItemId;
    public string ShortCode = "";
    public int Quantity, Level, StatsIncrease;
}

/// <summary>The price of training for a player with this mean stat, and how much it adds to each stat.</summary>
public sealed class TrainingLevelSetting
{
    public const int HighestStat = 99;

    public int Id, StatLevel, AllocatedPoints, TrainingLevel, UpgradeCost;

    /// <summary>
    /// Finds the row for a player's mean stat, or the nearest one. Null if the player can't get better. The table must be sorted by
    /// StatLevel.
    /// </summary>
    public static TrainingLevelSetting? For(TrainingLevelSetting[] table, int mean) =>
        mean >= HighestStat || table.Length == 0 ? null : table[Math.Clamp(mean - table[0].StatLevel, 0, table.Length - 1)];
}

/// <summary>The price of taking a team from this level to the next.</summary>
public sealed class TeamUpgradeCost
{
    public int Id, Level, Cash, Coins;
}

public sealed class StockTeam
{
    public int Id, TeamId;
    public string ShortCode = "";
    public Team? stockTeam;
}

/// <summary>A word that names may not contain, or one that they may although it contains such a word.</summary>
public sealed class BadWord : IVersioned
{
    public int Id;
    public long Timestamp;
    public string Word = "", LanguageCode = "";

    int IVersioned.Id => Id;
    long IVersioned.Timestamp => Timestamp;
}
