namespace FumbleStar;

/// <summary>What has changed a balance.</summary>
public enum BalanceChangeOrigin { None, TDBox, DailyBox, FreeCoins, StoreFreeCoins, Store, Gameplay, DailyReward, FreePrize }
