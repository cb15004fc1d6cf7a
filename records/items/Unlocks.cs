namespace FumbleStar;

/// <summary>All items that a user has unlocked.</summary>
public sealed class Unlocks
{
    public int Id;
    public int UserId;
    public UserItem[] Players = [];
    public UserItem[] Helmets = [];
    public UserItem[] Jerseys = [];
    public UserItem[] Pants = [];
    public UserItem[] Boots = [];
    public UserItem[] Emblems = [];
    public UserItem[] Levels = [];
    public int[] MiniGames = []; // Ids of the unlocked kicking games
    public UserItem[] Teams = [];
    public int[] Plays = [];
    public int[] Specials = [];
    public int[] Emotes = [];

    /// <summary>Returns the name of the server's table that contains the user's items of the given kind.</summary>
    public static string TableOf(Bundle.BundleItemType kind) =>
        kind is Bundle.BundleItemType.Pants or Bundle.BundleItemType.Boots ? $"Unlocked{kind}" : $"Unlocked{kind}s";

    /// <summary>Returns the user's items of the same kind as the given one; empty for plays, specials, emotes and kicking games.</summary>
    public UserItem[] OfSameKind(Item item) => item switch
    {
        Player => Players,
        Helmet => Helmets,
        Jersey => Jerseys,
        FumbleStar.Pants => Pants,
        FumbleStar.Boots => Boots,
        Emblem => Emblems,
        Level => Levels,
        Team => Teams,
        _ => [],
    };

    public bool Has(Item item) => OfSameKind(item).Contains(item);
}

/// <summary>One of a user's items.</summary>
public sealed class UserItem
{
    public int Id;
    public int UserId;
    public int ItemId;
    public int Quantity = 1;
    public int Level; // level of the item, which upgrades raise

    /// <summary>True if ItemId refers to this item of the catalogue.</summary>
    public bool Equals(Item? other) => other is not null && other.Id == ItemId;
}

public static class UserItemHelpers
{
    public static bool Contains(this UserItem[] items, int itemId) => Array.Exists(items, item => item.ItemId == itemId);

    public static bool Contains(this UserItem[] items, Item item) => items.Contains(item.Id);
}
