namespace Orvane.Extensions;

/// <summary>Converts colours from and to bytes, HSV and integers.</summary>
public static class ColorUtils
{
    public static Color FromArgb(int alpha, int red, int green, int blue) => new(red / 255f, green / 255f, blue / 255f, alpha / 255f);

    public static void ColorToHSV(Color color, out double hue, out double saturation, out double value)
    {
        var max = Math.Max(color.R(), Math.Max(color.G(), color.B()));
        var min = Math.Min(color.R(), Math.Min(color.G(), color.B()));
        hue = color.GetHue();
        saturation = max == 0 ? 0 : 1 - (double)min / max;
        value = max / 255.0;
    }

    public static Color ColorFromHSV(double hue, double saturation, double value)
    {
        var sector = Math.Floor(hue / 60);
        var fraction = hue / 60 - sector;
        value *= 255;
        var (v, p) = (Byte(value), Byte(value * (1 - saturation)));
        var (q, t) = (Byte(value * (1 - fraction * saturation)), Byte(value * (1 - (1 - fraction) * saturation)));
        return ((int)sector % 6) switch
        {
            0 => FromArgb(255, v, t, p),
            1 => FromArgb(255, q, v, p),
            2 => FromArgb(255, p, v, t),
            3 => FromArgb(255, p, q, v),
            4 => FromArgb(255, t, p, v),
            _ => FromArgb(255, v, p, q),
        };

        static int Byte(double channel) => (int)Math.Round(channel);
    }

    /// <summary>
    /// Converts a number from the game's tables to a colour. The number's hexadecimal digits are an HTML colour: 0xFF8000 is orange. Digits
    /// that aren't an HTML colour give black, such as the five digits of 0x0A0B0C.
    /// </summary>
    public static Color ColorFromInt(int value) => Color.FromInt(value);

    /// <summary>
    /// Packs a colour as RGBA. Not always the inverse of <see cref="ColorFromInt"/>, which misreads colours whose red is below 16.
    /// </summary>
    public static int ColorToInt(Color color) => (int)color.ToRgba();
}
