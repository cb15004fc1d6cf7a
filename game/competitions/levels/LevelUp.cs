namespace FumbleStar;

/// <summary>A level-up of the user by one or more levels, with the sum of their rewards.</summary>
/// <param name="ChestRewards">Number of packs by chest id.</param>
public sealed record LevelUp(int OldLevel, int NewLevel, int NextLevelXP, int Cash, int Coins, IReadOnlyDictionary<int, int> ChestRewards)
{
    /// <summary>
    /// Returns the level-up that the user's XP allow. Null if the XP are too few for the next level, or if the table has no level for them.
    /// </summary>
    public static LevelUp? Of(Stats stats, XP[] table)
    {
        if (Array.Find(table, row => row.Level == stats.UserLevel) is not { } own || stats.XP < own.NextLevelXP) return null;
        // The last level has a NextLevelXP of 0.
        var target = Array.Find(table, row => row.PreviousLevelXP <= stats.XP && (stats.XP < row.NextLevelXP || row.NextLevelXP == 0));
        if (target is null || target.Level <= stats.UserLevel) return null;
        var passed = table.Where(row => row.Level >= stats.UserLevel && row.Level < target.Level).ToArray();
        var (cash, coins) = (passed.Sum(static row => row.RewardCash), passed.Sum(static row => row.RewardCoins));
        var packs = passed.Where(static row => row.RewardChestId != 0).GroupBy(static row => row.RewardChestId)
            .ToDictionary(static rows => rows.Key, static rows => rows.Count());
        return new LevelUp(stats.UserLevel, target.Level, target.NextLevelXP, cash, coins, packs);
    }

    /// <summary>True if the user reaches the given level by this level-up.</summary>
    public bool Includes(int level) => level > OldLevel && level <= NewLevel;

    /// <summary>
    /// Stadiums, plays and specials that unlock at the new levels. Stadiums come first, as the screen may not have room for all items.
    /// </summary>
    public IEnumerable<Item> UnlockedItems()
    {
        var items = ItemCollection.Instance;
        return ((Item[])[.. items.Levels, .. items.Plays, .. items.Specials])
            .Where(item => !item.HideFromUsers && Includes(item.UnlockLevel))
            .OrderByDescending(static item => item is Level).ThenByDescending(static item => item.UnlockLevel);
    }
}
