namespace Server;

/// <summary>A bundle that the user has bought from a promotion.</summary>
public sealed class PromotionPurchase { public int Promotion, BundleId; }

/// <summary>The store's promotions, one after another. A new one starts every second Friday, and runs for three days.</summary>
public sealed class Promotions(RequestContext context)
{
    private const int DaysApart = 14, DaysRunning = 3;

    /// <summary>Day number of the first Friday since 1970. The promotions are counted from this day.</summary>
    private const int FirstFriday = 1;

    private int Number => (context.Time.Day - FirstFriday) / DaysApart;
    private int DaysGone => (context.Time.Day - FirstFriday) % DaysApart;
    private long End => context.Time.Now + context.Time.SecondsUntilEndOf(context.Time.Day - DaysGone + DaysRunning - 1);
    private BundleOffer Current => context.Catalogue.Offers[Number % context.Catalogue.Offers.Length];

    private bool IsOpen => DaysGone < DaysRunning;

    private IEnumerable<BundleOfferProduct> CurrentProducts =>
        context.Catalogue.OfferProducts.Where(product => product.BundleOfferId == Current.Id);

    /// <summary>The running promotion. None if the user already had all its items, such as boots, before buying it.</summary>
    public IEnumerable<BundleOffer> Running => !IsOpen || !CurrentProducts.Any(IsUseful) ? []
        : [new BundleOffer
        {
            Id = Current.Id, ImageURL = Current.ImageURL, StoreImageURL = Current.StoreImageURL, Desc = Current.Desc,
            Special = Current.Special, ExpiresAt = context.Time.ToGameTimeText(End),
        }];

    public IEnumerable<BundleOfferProduct> Products => !Running.Any() ? [] : CurrentProducts.Select(product =>
    {
        var copy = JsonRecords.Read<BundleOfferProduct>(JsonRecords.Write(product));
        copy.Purchased = HasBought(context.Catalogue.Bundle(product.BundleShortCode)!) ? 1 : 0;
        return copy;
    });

    public void SendOffers() => context.SendTables("BundleOffer", "BundleOfferProduct");

    public bool Sells(Bundle bundle) =>
        IsOpen && !HasBought(bundle) && CurrentProducts.Any(product => product.BundleShortCode == bundle.ShortCode && IsUseful(product));

    public void RecordPurchase(Bundle bundle) =>
        context.PromotionPurchases.Add(new PromotionPurchase { Promotion = Number, BundleId = bundle.Id });

    /// <summary>
    /// False if the product has items, apart from packs and money, and the user already had them all. False for packs that can't contain
    /// anything new.
    /// </summary>
    private bool IsUseful(BundleOfferProduct product)
    {
        var bundle = context.Catalogue.Bundle(product.BundleShortCode)!;
        var items = context.Catalogue.ItemsIn(bundle).Where(static entry => entry.ItemShortCode != "" && entry.Kind != Kind.Chest).ToList();
        return HasBought(bundle) || items.Count == 0 && !context.Stats.HasEverything
            || items.Exists(entry => context.Collection.Lacks(entry.Kind, context.Catalogue.FindItem(entry.Kind, entry.ItemShortCode)!));
    }

    private bool HasBought(Bundle bundle) =>
        context.PromotionPurchases.Any(purchase => purchase.Promotion == Number && purchase.BundleId == bundle.Id);
}
