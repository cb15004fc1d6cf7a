namespace FumbleStar;

/// <summary>What every item of the catalogue has: its names, what it adds to a team, and what it takes to get it.</summary>
public class Item : IVersioned
{
    public enum ItemRarity { Common = 1, Rare = 2, Epic = 3 }

    public enum ItemUnlockConditionType { None = 0, UserLevel = 1, UserLeagueId = 2, Cash = 3, Coins = 4, Games = 5, Challenge = 6 }

    /// <summary>The condition that keeps an item locked for a user.</summary>
    public sealed class ItemUnlockCondition
    {
        public bool lockable; // still locked
        public string unlockMessage = "";
        public ItemUnlockConditionType conditionType;
        public int condition; // the requirement that is not met
    }

    public int Id;
    public string ShortCode = "";
    public string FirstName = "";
    public string SecondName = "";
    public long Timestamp; // Unix seconds of the last change; of two records with one id the newer counts

    public int Speed;
    public int Strength;
    public int Agility;
    public int BallControl;
    public int Stamina;

    // What it takes to get the item; 0 asks for nothing.
    public int UnlockCash;
    public int UnlockWins; // won knockout games
    public int UnlockScore;
    public int UnlockCoins;
    public int UnlockLevel; // the user's level
    public int UnlockLeagueId;
    public int UnlockLeaguePoints;
    public int UnlockGames; // played league games
    public int UnlockChallenge; // level of the completed challenge

    public bool StarterItem; // every new user has it
    public int Rarity; // an ItemRarity
    public int DropTier; // the tier of chests that hold it
    public bool HideFromUsers;
    public int DisplayIndex; // its place in menus

    int IVersioned.Id => Id;
    long IVersioned.Timestamp => Timestamp;

    public float MeanStat => (Speed + Strength + Agility + BallControl + Stamina) / 5f;

    /// <summary>The packed colours in which the item is drawn.</summary>
    public virtual int[] GetItemColors() => [];

    public override string ToString() => ShortCode;
}
