namespace FumbleStar;

/// <summary>What is in a bundle, as people see it.</summary>
public static class BundleContents
{
    /// <summary>Nothing but things to wear.</summary>
    public static bool IsSuit(this Bundle bundle) => bundle.BundleItems.Length > 1 && Array.TrueForAll(bundle.BundleItems, static item => item.Kind is >= Kind.Helmet and <= Kind.Boots);

    extension(Bundle)
    {
        /// <summary>Null for money, packs and what the catalogue lacks.</summary>
        public static Item? GetItemFromBundleItem(BundleItem item) => ChestController.GetItem(item.Type, item.ItemShortCode);
    }

    extension(BundleItem item)
    {
        public Chest? Pack => item.Kind == Kind.Chest ? ItemCollection.Instance.Chests.ByShortCode(item.ItemShortCode) : null;
    }

    /// <summary>There is nothing in it that the user doesn't have.</summary>
    public static bool IsOwnedBy(this Bundle bundle, User user) =>
        bundle.IsSuit() && bundle.KnownTo(user).Length == bundle.BundleItems.Length;

    /// <summary>What of it the user has.</summary>
    public static BundleItem[] KnownTo(this Bundle bundle, User? user) =>
        Array.FindAll(bundle.BundleItems, item => Bundle.GetItemFromBundleItem(item) is { } thing && user?.Unlocked?.Has(thing) == true);

    /// <summary>A team that wears all of it, with the emblem of those who always wear that shirt.</summary>
    public static Team Dressed(this Bundle bundle)
    {
        Item[] things = [.. bundle.BundleItems.Select(Bundle.GetItemFromBundleItem).OfType<Item>()];
        var worn = things.OfType<Jersey>().FirstOrDefault();
        var teams = ItemCollection.Instance.OfflineTeams;
        var team = (Array.Find(teams, team => team.Jersey == worn?.Id) ?? teams[0]).ToPlay();
        foreach (var thing in things) team.Wear(thing);
        return team;
    }

    /// <summary>"500 CASH", "CRUST HELMET".</summary>
    public static string Words(this BundleItem item) => item.Kind switch
    {
        Kind.Cash => $"{item.Quantity} CASH",
        Kind.Coins => $"{item.Quantity} COINS",
        Kind.RemoveAds => "REMOVE ADVERTS",
        Kind.DoubleCash => $"{item.Quantity}HRS DOUBLE CASH",
        Kind.Player when Bundle.GetItemFromBundleItem(item) is { } player => $"{player.FirstName} {player.SecondName}".ToUpperInvariant(),
        >= Kind.Helmet and <= Kind.Boots when Bundle.GetItemFromBundleItem(item) is { } thing => $"{thing.FirstName} {thing.SecondName} {thing.GetType().Name}".ToUpperInvariant(),
        Kind.Chest when item.Pack is { } pack => pack.TitleOf(item.Quantity),
        _ => item.ItemShortCode,
    };
}
