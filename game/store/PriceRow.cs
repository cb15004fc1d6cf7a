using System.Globalization;

namespace FumbleStar;

/// <summary>
/// Writes a price or another text on a button or tag, and centres it together with its icon. The layout of the button needs a picture
/// "money" for the icon and a text "amount".
/// </summary>
internal static class PriceRow
{
    private const float Gap = 10, Edge = 14;

    public static string FormatAmount(int amount) => amount.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>Writes the price, in red if the user can't afford it.</summary>
    public static void Write(DrawnPart row, ProductInfo sale)
    {
        Write(row, FormatAmount(sale.Price), sale.CurrencyIcon);
        row.Text("amount").Color = Palette.ForPrice(!sale.IsTooExpensive);
    }

    /// <param name="icon">Sprite name of the icon; null for text only.</param>
    public static void Write(DrawnPart row, string words, string? icon = null)
    {
        var (money, amount) = (row.Picture("money"), row.Text("amount"));
        money.Object.SetActive(icon is not null);
        if (icon is not null) money.Sprite = Widgets.Sprite(icon);
        var before = icon is null ? 0 : money.RectTransform.Size.X + Gap;
        var room = row.Box.Size.X - 2 * Edge;
        amount.Text = words;
        amount.RectTransform.SetSize(Axis.Horizontal, room - before);
        var width = before + MathF.Min(amount.MeasuredSize.X, room - before);
        Move(money.RectTransform, Edge + (room - width) / 2);
        Move(amount.RectTransform, Edge + (room - width) / 2 + before);
    }

    private static void Move(RectTransform part, float left) => part.AnchoredX = left + part.Pivot.X * part.Size.X;
}
