namespace FumbleStar;

/// <summary>Reason why the user's balance has changed.</summary>
public enum BalanceChangeOrigin { None, TDBox, DailyBox, FreeCoins, StoreFreeCoins, Store, Gameplay, DailyReward, FreePrize }
