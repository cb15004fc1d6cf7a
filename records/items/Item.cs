namespace FumbleStar;

/// <summary>Base class of all items in the catalogue: names, stats, and the conditions for unlocking the item.</summary>
public class Item : IVersioned
{
    public enum ItemRarity { Common = 1, Rare = 2, Epic = 3 }

    public enum ItemUnlockConditionType { None = 0, UserLevel = 1, UserLeagueId = 2, Cash = 3, Coins = 4, Games = 5, Challenge = 6 }

    /// <summary>Condition that the user must still meet to unlock an item.</summary>
    public sealed class ItemUnlockCondition
    {
        public bool lockable; // true while the item is locked
        public string unlockMessage = "";
        public ItemUnlockConditionType conditionType;
        public int condition; // value that unlocks the item, such as a user level or an amount of cash
    }

    public int Id;
    public string ShortCode = "";
    public string FirstName = "";
    public string SecondName = "";
    public long Timestamp; // Unix seconds of the last change; a newer record replaces an older one with the same Id

    public int Speed;
    public int Strength;
    public int Agility;
    public int BallControl;
    public int Stamina;

    // What the user must reach or pay to unlock the item; 0 for no condition.
    public int UnlockCash;
    public int UnlockWins; // required number of won knockouts
    public int UnlockScore;
    public int UnlockCoins;
    public int UnlockLevel; // required user level
    public int UnlockLeagueId;
    public int UnlockLeaguePoints;
    public int UnlockGames; // required number of played league matches
    public int UnlockChallenge; // how many challenges the user must complete

    public bool StarterItem; // true if new users get it
    public int Rarity; // value of enum ItemRarity
    public int DropTier; // same value as Rarity; the game doesn't use it
    public bool HideFromUsers;
    public int DisplayIndex; // position in menus

    int IVersioned.Id => Id;
    long IVersioned.Timestamp => Timestamp;

    public float MeanStat => (Speed + Strength + Agility + BallControl + Stamina) / 5f;

    /// <summary>Returns the colours in which the item is drawn, each as an RGB value in one integer.</summary>
    public virtual int[] GetItemColors() => [];

    public override string ToString() => ShortCode;
}
