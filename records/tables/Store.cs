namespace FumbleStar;

/// <summary>A bundle: money, items and packs that are sold or given together.</summary>
public sealed class Bundle
{
    /// <summary>Kinds of rewards and of things for sale.</summary>
    public enum BundleItemType
    {
        Cash = 1,
        Coins = 2,
        RemoveAds = 3,
        DoubleCash = 4,
        Player = 5,
        Helmet = 6,
        Jersey = 7,
        Pants = 8,
        Boots = 9,
        Level = 10,
        Tournament = 11,
        Emblem = 12,
        Special = 13,
        Team = 14,
        Chest = 17,
        DailyDeal = 18,
        BundleOffer = 19,
    }

    /// <summary>Returns the kind of a catalogue item; 0 if such items are neither given nor sold.</summary>
    public static BundleItemType KindOf(Item item) => item switch
    {
        Player => BundleItemType.Player,
        Helmet => BundleItemType.Helmet,
        Jersey => BundleItemType.Jersey,
        Pants => BundleItemType.Pants,
        Boots => BundleItemType.Boots,
        Level => BundleItemType.Level,
        Emblem => BundleItemType.Emblem,
        Special => BundleItemType.Special,
        Team => BundleItemType.Team,
        _ => 0,
    };

    public enum BundleRarity { Bronze = 1, Silver = 2, Gold = 3, Platinum = 4, Diamond = 5 }

    /// <summary>Where a bundle is sold or given.</summary>
    public enum BundleAvailability
    {
        NotAvailable = 0,
        StoreRegular = 1,
        StoreSpecial = 2,
        DailyGift = 3,
        GoalReward = 4,
        LeagueReward = 5,
        ArcadeReward = 6,
        TournamentReward = 7,
        SpecialOffer = 8,
    }

    public enum BundleCurrency { Cash = 1, Coins = 2 }

    public int Id;
    public string ShortCode = "", Name = "", EmblemName = "";
    public int Color; // colour of the bundle's button in the store; 0 for the default
    public int Rarity; // value of enum BundleRarity
    public int Availability; // value of enum BundleAvailability
    public int ExpiresAt;
    public int Cost;
    public int Currency; // value of enum BundleCurrency
    public BundleItem[] BundleItems = [];
}

public sealed class BundleItem
{
    public int Id;
    public string BundleShortCode = "";
    public int Type;
    public string ItemShortCode = "";
    public int Quantity; // number of items; for DoubleCash, the duration in hours

    public Bundle.BundleItemType Kind => (Bundle.BundleItemType)Type;
}

/// <summary>A promotion of the store: a picture with buttons, for a limited time.</summary>
public sealed class BundleOffer
{
    public int Id;
    public string ImageURL = "", StoreImageURL = "";
    public string ExpiresAt = ""; // date and time, UTC
    public string Desc = "";
    public int Special; // 1 if the store shows it as a special offer
}

/// <summary>A button of a promotion, which sells one bundle.</summary>
public sealed class BundleOfferProduct
{
    public int Id, BundleOfferId;
    public string BundleShortCode = "", ImageURL = "";
    public string ButtonRect = ""; // "x,y,width,height"
    public string PromoText = "";
    public int Cost, Purchased; // Purchased is 1 if the user has bought the bundle
}

/// <summary>One of the store's daily deals.</summary>
public sealed class DailyDeal
{
    public int Id;
    public int Index; // position in the store, by which the game requests the deal
    public long GeneratedAt; // Unix seconds when the server created the deal
    public int RemainingTime; // seconds until new deals replace this one
    public int ItemType;
    public int ItemId, Quantity, Cost;
    public int Currency; // value of enum Bundle.BundleCurrency
    public long ClaimedAt; // Unix seconds of the purchase; 0 until then

    public Bundle.BundleItemType Kind => (Bundle.BundleItemType)ItemType;
}
