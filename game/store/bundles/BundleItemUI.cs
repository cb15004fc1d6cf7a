namespace FumbleStar;

/// <summary>One of the things in a bundle, where a drawing has room for it.</summary>
public static class BundleItemUI
{
    private const int DoubledCash = 300; // as large a pile stands for hours of it

    /// <param name="text">Says in short which one it is, or how much.</param>
    public static void Init(Drawn icon, BundleItem item, Label? text = null)
    {
        var thing = Bundle.GetItemFromBundleItem(item);
        if (thing is not null) icon.ShowThing(thing);
        else if (item.Pack is { } pack) icon.ShowPack(pack);
        else icon.ShowMoney(MoneyIn(item), item.Kind == Kind.Coins);
        if (text is not null) text.Text = thing is not null ? thing.SecondName.ToUpperInvariant() : item.Kind switch
        {
            Kind.DoubleCash => $"{item.Quantity} HOURS",
            Kind.Chest => item.Quantity > 1 ? $"X{item.Quantity}" : "",
            _ => $"{item.Quantity}",
        };
    }

    /// <summary>The same as a single picture.</summary>
    public static Sprite? PictureOf(BundleItem item, Vector2 size) =>
        Bundle.GetItemFromBundleItem(item) is { } thing ? GiftPicture.PictureOf(thing, size) : item.Pack?.GetPicture() ?? RewardCardController.PileOf(MoneyIn(item), item.Kind == Kind.Coins);

    private static int MoneyIn(BundleItem item) => item.Kind == Kind.DoubleCash ? DoubledCash : item.Quantity;
}
