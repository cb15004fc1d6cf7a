namespace FumbleStar;

/// <summary>Shows one item of a bundle as a picture, with an optional label.</summary>
public static class BundleItemUI
{
    private const int DoubleCashPile = 300; // amount of cash whose picture also stands for double cash, a bonus for some hours

    /// <param name="text">Label for the item's short name or its amount; null for none.</param>
    public static void Init(DrawnPart icon, BundleItem item, Label? text = null)
    {
        var thing = Bundle.GetItemFromBundleItem(item);
        if (thing is not null) icon.ShowItem(thing);
        else if (item.Pack is { } pack) icon.ShowPack(pack);
        else icon.ShowMoney(PileAmountOf(item), item.Kind == Kind.Coins);
        if (text is not null) text.Text = thing is not null ? thing.SecondName.ToUpperInvariant() : item.Kind switch
        {
            Kind.DoubleCash => $"{item.Quantity} HOURS",
            Kind.Chest => item.Quantity > 1 ? $"X{item.Quantity}" : "",
            _ => $"{item.Quantity}",
        };
    }

    /// <summary>Returns the item as a single picture.</summary>
    public static Sprite? PictureOf(BundleItem item, Vector2 size) =>
        Bundle.GetItemFromBundleItem(item) is { } thing ? GiftPicture.PictureOf(thing, size)
            : item.Pack?.GetPicture() ?? RewardCardController.PileOf(PileAmountOf(item), item.Kind == Kind.Coins);

    private static int PileAmountOf(BundleItem item) => item.Kind == Kind.DoubleCash ? DoubleCashPile : item.Quantity;
}
