namespace Orvane.Extensions;

public static class DecimalExtensions
{
    /// <summary>
    /// Truncates a number: with one decimal place, 1.37 becomes 1.3. If there is nothing to cut off, an odd last digit is lowered by one:
    /// 1.3 becomes 1.2.
    /// </summary>
    public static decimal TruncateEx(this decimal value, int decimalPlaces)
    {
        if (decimalPlaces < 0) throw new ArgumentException("decimalPlaces must be greater than or equal to 0.");
        var half = (decimal)(0.5 / Math.Pow(10, decimalPlaces));
        return Math.Round(value >= 0 ? value - half : value + half, decimalPlaces);
    }
}
