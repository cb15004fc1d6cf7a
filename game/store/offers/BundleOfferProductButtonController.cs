using System.Globalization;

namespace FumbleStar;

/// <summary>Button that sells a bundle of a promotion. Its position comes from the server.</summary>
public sealed class BundleOfferProductButtonController : Component
{
    private static readonly Vector2 middle = new(600, -400); // centre of the promotion's picture, from its upper left corner

    private DrawnPart drawn = null!;

    /// <summary>Raised when the bundle has been bought.</summary>
    public readonly Listeners<Bundle> Sold = new();

    internal static BundleOfferProductButtonController Create(Transform promotion)
    {
        var drawn = Widgets.DrawnPart(promotion, "offer/product");
        return drawn.Object.AddComponent<BundleOfferProductButtonController>(made => made.drawn = drawn);
    }

    /// <param name="picture">The product's own picture, which covers the button; null for none.</param>
    /// <param name="sample">Picture for the confirmation of an expensive purchase, if the product has none of its own.</param>
    public void Draw(BundleOfferProduct product, Sprite? picture, Sprite? sample)
    {
        Place(drawn.Box, product.ButtonRect);
        drawn.SetPicture("picture", _ => picture);
        drawn.Text("promo").Text = product.PromoText;
        var bundle = ItemCollection.Instance.Bundles.ByShortCode(product.BundleShortCode);
        var isOpen = bundle is not null && product.Purchased == 0;
        drawn.Button().Interactable = isOpen;
        if (bundle is null) return;
        var sale = new ProductInfo(bundle, Kind.BundleOffer) { Picture = _ => picture ?? sample, OnSold = () => Sold.Invoke(bundle) };
        if (isOpen) PriceRow.Write(drawn, sale);
        else PriceRow.Write(drawn, "Purchased");
        drawn.Button().Clicked.Add(() => Checkout.instance?.Buy(sale));
    }

    /// <param name="rect">"x,y,width,height", relative to the centre of the promotion's picture.</param>
    private static void Place(RectTransform button, string rect)
    {
        var numbers = rect.Split(',')
            .Select(static text => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0).ToArray();
        button.Pivot = Anchors.Center;
        button.AnchoredPosition = middle;
        if (numbers is not [var x, var y, > 0 and var width, > 0 and var height]) return;
        button.AnchoredPosition += new Vector2(x, y);
        button.LocalScale = new Vector3(MathF.Min(width / button.Size.X, height / button.Size.Y));
    }
}
