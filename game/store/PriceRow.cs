using System.Globalization;

namespace FumbleStar;

/// <summary>A sign and some words that stand together in the middle of a button or a tag. They are drawn as "money" and "amount".</summary>
internal static class PriceRow
{
    private const float Gap = 10, Edge = 14;

    public static string Number(int amount) => amount.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>In red when the user hasn't as much.</summary>
    public static void Write(Drawn row, ProductInfo sale)
    {
        Write(row, Number(sale.Price), sale.Sign);
        row.Text("amount").Color = HouseColors.OfPrice(!sale.IsTooDear);
    }

    /// <param name="sign">Nothing for words alone.</param>
    public static void Write(Drawn row, string words, string? sign = null)
    {
        var (money, amount) = (row.Picture("money"), row.Text("amount"));
        money.Object.SetActive(sign is not null);
        if (sign is not null) money.Sprite = Widgets.Sprite(sign);
        var before = sign is null ? 0 : money.RectTransform.Size.X + Gap;
        var room = row.Box.Size.X - 2 * Edge;
        amount.Text = words;
        amount.RectTransform.SetSize(Axis.Horizontal, room - before);
        var width = before + MathF.Min(amount.MeasuredSize.X, room - before);
        Move(money.RectTransform, Edge + (room - width) / 2);
        Move(amount.RectTransform, Edge + (room - width) / 2 + before);
    }

    private static void Move(RectTransform part, float left) => part.AnchoredX = left + part.Pivot.X * part.Size.X;
}
