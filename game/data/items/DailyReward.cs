namespace FumbleStar;

/// <summary>A reward that is shown without opening a pack: cash, coins, or a number of items. chestId isn't used.</summary>
public readonly record struct DailyReward(int cash = 0, int coins = 0, int chestId = 0,
    int randomGearQuantity = 0, int randomGearRarity = 0, int itemId = 0, int itemType = 0);
