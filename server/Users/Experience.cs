namespace Server;

/// <summary>
/// The user's experience points and level. Points are added at once. The level rises, with its reward, when the game shows the level-up.
/// </summary>
public sealed class Experience(RequestContext context)
{
    public void Gain(int xp)
    {
        context.Stats.XP += xp;
        context.Count(Goal.Condition.GainXP, xp);
    }

    /// <summary>
    /// Raises the user to the level that the experience points have reached, and gives the rewards of all levels on the way.
    /// </summary>
    public void LevelUp()
    {
        var stats = context.Stats;
        while (LevelOf(stats.UserLevel) is { } current && stats.XP >= current.NextLevelXP && LevelOf(stats.UserLevel + 1) is { } next)
        {
            SetLevel(next);
            context.Wallet.Add(current.RewardCash, current.RewardCoins);
            if (current.RewardChestId > 0) context.Packs.AddOwedPack(context.Catalogue.Chest(current.RewardChestId), announce: false);
            context.Collection.GiveForLevel(stats.UserLevel);
            context.Progress.RecordNewItem();
        }
    }

    private XP? LevelOf(int level) => Array.Find(context.Catalogue.UserLevels, known => known.Level == level);

    public void Begin() => SetLevel(LevelOf(1)!);

    /// <summary>Adds the points that the next level needs. A cheat for developers.</summary>
    public void GainNextLevel() => context.Stats.XP = Math.Max(context.Stats.XP, context.Stats.NextLevelXP);

    private void SetLevel(XP level)
    {
        var stats = context.Stats;
        (stats.UserLevel, stats.PreviousLevelXP, stats.NextLevelXP) = (level.Level, level.PreviousLevelXP, level.NextLevelXP);
    }
}
