namespace FumbleStar;

/// <summary>A level of the user, with its range of experience points and the reward for completing it.</summary>
public sealed class XP : IVersioned
{
    public int Id;
    public long Timestamp;
    public int Level; // from 1
    public int PreviousLevelXP, NextLevelXP; // points at which this level and the next one begin; NextLevelXP is 0 for the last level
    public int RewardCash, RewardCoins, RewardChestId;

    int IVersioned.Id => Id;
    long IVersioned.Timestamp => Timestamp;
}

/// <summary>Cost and gain of raising a player of this rarity to this level.</summary>
public sealed class ItemUpgradeData
{
    public int Id, Rarity, Level;
    public int Quantity; // number of the player's cards that the upgrade costs
    public int Stats; // number of stats among which Increase is divided
    public int Increase;
    public int Cost, XPReward;

    /// <summary>Returns the number of cards that a player of this rarity needs from a level to the highest one.</summary>
    public static int CardsAbove(ItemUpgradeData[] table, int rarity, int level) =>
        table.Where(step => step.Rarity == rarity && step.Level > level).Sum(static step => step.Quantity);
}

/// <summary>Result of an upgrade, as the server reports it.</summary>
public sealed class ItemUpgradeDetails
{
    public int ItemType, ItemId;
    public string ShortCode = "";
    public int Quantity, Level, StatsIncrease;
}

/// <summary>Training for cash: price and gain for players whose mean stat is StatLevel. AllocatedPoints are added to each stat.</summary>
public sealed class TrainingLevelSetting
{
    public const int HighestStat = 99;

    public int Id, StatLevel, AllocatedPoints, TrainingLevel, UpgradeCost;

    /// <summary>
    /// Returns the row for a player's mean stat, or the nearest one. Null if all stats are at their maximum. The table must be sorted by
    /// StatLevel, without gaps.
    /// </summary>
    /// <param name="mean">The unrounded mean. A rounded one could reach the maximum before all stats do.</param>
    public static TrainingLevelSetting? For(TrainingLevelSetting[] table, float mean) => mean >= HighestStat || table.Length == 0
        ? null
        : table[Math.Clamp((int)MathF.Round(mean) - table[0].StatLevel, 0, table.Length - 1)];
}

/// <summary>Price for upgrading a team from this level to the next.</summary>
public sealed class TeamUpgradeCost
{
    public int Id, Level, Cash, Coins;

    /// <summary>Returns the price of a team's next level. Null at the highest level, or if the rating can't rise any more.</summary>
    public static TeamUpgradeCost? For(TeamUpgradeCost[] table, int level, int rating) =>
        rating >= TrainingLevelSetting.HighestStat ? null : Array.Find(table, cost => cost.Level == level);
}

/// <summary>The game doesn't use this record.</summary>
public sealed class StockTeam
{
    public int Id, TeamId;
    public string ShortCode = "";
    public Team? stockTeam;
}

/// <summary>A word that names must not contain, or an exception: a harmless word that contains a forbidden one.</summary>
public sealed class BadWord : IVersioned
{
    public int Id;
    public long Timestamp;
    public string Word = "", LanguageCode = "";

    int IVersioned.Id => Id;
    long IVersioned.Timestamp => Timestamp;
}
