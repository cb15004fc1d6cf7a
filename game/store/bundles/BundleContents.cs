namespace FumbleStar;

/// <summary>Describes the contents of a bundle for the screens.</summary>
public static class BundleContents
{
    /// <summary>True if the bundle consists of several pieces of clothing and nothing else.</summary>
    public static bool IsSuit(this Bundle bundle) =>
        bundle.BundleItems.Length > 1
        && Array.TrueForAll(bundle.BundleItems, static item => item.Kind is >= Kind.Helmet and <= Kind.Boots);

    extension(Bundle)
    {
        /// <summary>Returns the catalogue item that a bundle entry refers to; null for money, packs and unknown codes.</summary>
        public static Item? GetItemFromBundleItem(BundleItem item) => ChestController.GetItem(item.Type, item.ItemShortCode);
    }

    extension(BundleItem item)
    {
        public Chest? Pack => item.Kind == Kind.Chest ? ItemCollection.Instance.Chests.ByShortCode(item.ItemShortCode) : null;
    }

    /// <summary>True if the user already has everything that the bundle could bring. Money is always of use.</summary>
    public static bool IsUseless(this Bundle bundle) => Array.TrueForAll(bundle.BundleItems, IsKnown);

    /// <summary>True for an item of which the user needs no more, and for a pack that can't contain anything new.</summary>
    public static bool IsKnown(this BundleItem item) => item.Kind == Kind.Chest
        ? CurrentUser.Instance.user?.Stats is { HasEverything: true }
        : Bundle.GetItemFromBundleItem(item) is { } thing && CurrentUser.Instance.NeedsNoMoreOf(thing);

    /// <summary>Returns a copy of a catalogue team, dressed in all clothes of the bundle.</summary>
    public static Team CreateTeam(this Bundle bundle)
    {
        Item[] items = [.. bundle.BundleItems.Select(Bundle.GetItemFromBundleItem).OfType<Item>()];
        var worn = items.OfType<Jersey>().FirstOrDefault();
        var teams = ItemCollection.Instance.OfflineTeams;
        var team = (Array.Find(teams, team => team.Jersey == worn?.Id) ?? teams[0]).CopyWithItems();
        foreach (var item in items) team.Wear(item);
        return team;
    }

    /// <summary>Describes an item, such as "500 CASH" or "CRUST HELMET".</summary>
    public static string Describe(this BundleItem item) => item.Kind switch
    {
        Kind.Cash => $"{item.Quantity} CASH",
        Kind.Coins => $"{item.Quantity} COINS",
        Kind.RemoveAds => "REMOVE ADVERTS",
        Kind.DoubleCash => $"{item.Quantity}HRS DOUBLE CASH",
        Kind.Player when Bundle.GetItemFromBundleItem(item) is { } player => $"{player.FirstName} {player.SecondName}".ToUpperInvariant(),
        >= Kind.Helmet and <= Kind.Boots when Bundle.GetItemFromBundleItem(item) is { } thing =>
            $"{thing.FirstName} {thing.SecondName} {thing.GetType().Name}".ToUpperInvariant(),
        Kind.Chest when item.Pack is { } pack => pack.TitleOf(item.Quantity),
        _ => item.ItemShortCode,
    };
}
