using static FumbleStar.Item;

namespace FumbleStar;

/// <summary>Finds the reason why an item is locked for a user, with a text for the menu.</summary>
public static class ItemUnlocking
{
    /// <summary>
    /// Returns the first requirement that the user doesn't meet: user level, cash, coins, league matches or challenges. If all are met,
    /// lockable is false. Knockout wins aren't checked.
    /// </summary>
    public static ItemUnlockCondition GetUnlockCondition(this Item item, Stats stats, Currency currency, UserGoalBundle? goalBundle)
    {
        if (item.UnlockLevel > 0 && stats.UserLevel < item.UnlockLevel)
            return Locked(ItemUnlockConditionType.UserLevel, item.UnlockLevel, $"REACH LEVEL {item.UnlockLevel}");
        if (item.UnlockCash > 0 && currency.Cash < item.UnlockCash)
            return Locked(ItemUnlockConditionType.Cash, item.UnlockCash, AbbrevationUtility.AbbreviateNumber(item.UnlockCash));
        if (item.UnlockCoins > 0 && currency.Coins < item.UnlockCoins)
            return Locked(ItemUnlockConditionType.Coins, item.UnlockCoins, AbbrevationUtility.AbbreviateNumber(item.UnlockCoins));
        if (item.UnlockGames > 0 && stats.LeagueGames < item.UnlockGames)
        {
            var missing = (item.UnlockGames - stats.LeagueGames).WithUnit("MORE GAME");
            return Locked(ItemUnlockConditionType.Games, item.UnlockGames, $"PLAY {missing}");
        }
        if (item.UnlockChallenge > 0 && item.UnlockChallenge >= (goalBundle?.GoalBundleLevel ?? 0))
            return Locked(ItemUnlockConditionType.Challenge, item.UnlockChallenge, $"COMPLETE CHALLENGE {item.UnlockChallenge}");
        return new ItemUnlockCondition();
    }

    private static ItemUnlockCondition Locked(ItemUnlockConditionType type, int condition, string message) =>
        new() { lockable = true, conditionType = type, condition = condition, unlockMessage = message };
}
