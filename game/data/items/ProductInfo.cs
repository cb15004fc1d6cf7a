namespace FumbleStar;

/// <summary>Offer in the store: a product with its price.</summary>
/// <param name="ItemType">Kind of product, such as a pack or a daily deal. The server needs it to find the product.</param>
/// <param name="BundleShortCode">Short code of the bundle, or the Index of a daily deal.</param>
public sealed record ProductInfo(Kind ItemType, string BundleShortCode, string Name, int Price, int Currency)
{
    /// <summary>Creates the offer of a bundle at its catalogue price.</summary>
    /// <param name="itemType">Kind of product; null for the kind of the bundle's first item.</param>
    public ProductInfo(Bundle bundle, Kind? itemType = null) : this(
        itemType ?? bundle.BundleItems.FirstOrDefault()?.Kind ?? default, bundle.ShortCode, bundle.Name, bundle.Cost, bundle.Currency) { }

    /// <summary>The pack for sale; null for anything else. Its contents are shown before an expensive purchase.</summary>
    public Chest? Pack { get; init; }

    /// <summary>Returns a picture of the given size, for anything but packs.</summary>
    public Func<Vector2, Sprite?>? Picture { get; init; }

    /// <summary>UI element where the animation of the paid money ends.</summary>
    public Transform? MoneyTarget { get; init; }

    /// <summary>False once the offer has ended: daily deals change at night, perhaps while the user is still deciding.</summary>
    public Func<bool> IsOffered { get; init; } = static () => true;

    /// <summary>Called when the server has confirmed the purchase.</summary>
    public Action? OnSold { get; init; }

    public bool InCoins => Currency == (int)Bundle.BundleCurrency.Coins;
    public string CurrencyIcon => InCoins ? "icon-coin" : "icon-cash";

    /// <summary>The user's money in the currency of the price, without coins that are reserved for a draft.</summary>
    public int Balance =>
        CurrentUser.Instance.user?.Currency is not { } currency ? 0
        : InCoins ? CurrentUser.Instance.SpendableCoins
        : currency.Cash;

    public bool IsTooExpensive => Price > Balance;
}
