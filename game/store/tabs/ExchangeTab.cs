namespace FumbleStar;

/// <summary>Tab of the store that sells coins for cash, or cash for coins.</summary>
public abstract class ExchangeTab : StoreTab
{
    private const int Places = 3;

    protected abstract Kind Gives { get; }

    protected override void AddCards()
    {
        for (var i = 0; i < Places; i++) Page.Show($"product-{i}", false);
        var offers = ItemCollection.Instance.Bundles.Where(bundle =>
            bundle is { Cost: > 0, BundleItems: [var only] } && only.Type == (int)Gives);
        foreach (var (number, bundle) in offers.OrderBy(static bundle => bundle.Cost).Take(Places).Index()) Add(number, bundle);
    }

    private void Add(int number, Bundle bundle)
    {
        var (place, gain) = ($"product-{number}", bundle.BundleItems[0].Quantity);
        var (card, picture) = (AddCard(place, "product-0"), PictureOf(number, gain));
        (card.Name, card.ProductInfo) = (bundle.Name, new ProductInfo(bundle) { Picture = _ => picture });
        (Page[place].Picture("thing").Sprite, Page[place].Text("gain").Text) = (picture, $"+{PriceRow.FormatAmount(gain)}");
    }

    protected abstract Sprite? PictureOf(int number, int gain);
}

public sealed class CoinsTab : ExchangeTab
{
    protected override string Drawing => "store-coins";
    protected override Kind Gives => Kind.Coins;

    /// <summary>Returns the picture of a pile of coins. Each offer has a larger pile than the one before, whatever its amount.</summary>
    protected override Sprite? PictureOf(int number, int gain) => Widgets.Sprite($"Store/coins-{number + 1}");
}

public sealed class CashTab : ExchangeTab
{
    protected override string Drawing => "store-cash";
    protected override Kind Gives => Kind.Cash;
    protected override Sprite? PictureOf(int number, int gain) => RewardCardController.PileOf(gain, coins: false);
}
