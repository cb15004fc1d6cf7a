using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A colour of four channels, each normally between 0 and 1. Alpha isn't premultiplied.</summary>
public record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    public readonly Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color Lerp(Color from, Color to, float share)
    {
        share = Math.Clamp(share, 0, 1);
        return new Color(
            float.Lerp(from.R, to.R, share),
            float.Lerp(from.G, to.G, share),
            float.Lerp(from.B, to.B, share),
            float.Lerp(from.A, to.A, share));
    }

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>Reads "#RGB", "#RGBA", "#RRGGBB" and "#RRGGBBAA".</summary>
    public static bool TryParseHtml(ReadOnlySpan<char> text, out Color color)
    {
        color = Black;
        if (text.Length < 4 || text[0] != '#') return false;
        var digits = text[1..];
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)) return false;
        switch (digits.Length)
        {
            case 3: color = FromNibbles(value << 4 | 0xF); return true;
            case 4: color = FromNibbles(value); return true;
            case 6: color = FromRgba(value << 8 | 0xFF); return true;
            case 8: color = FromRgba(value); return true;
            default: return false;
        }
    }

    /// <summary>Reads an HTML colour that must be valid. Throws a <see cref="FormatException"/> if it isn't.</summary>
    public static Color Html(string text) =>
        TryParseHtml(text, out var color) ? color : throw new FormatException($"'{text}' is not a colour.");

    public static Color FromRgba(uint rgba) =>
        new((rgba >> 24) / 255f, (rgba >> 16 & 0xFF) / 255f, (rgba >> 8 & 0xFF) / 255f, (rgba & 0xFF) / 255f);

    /// <summary>
    /// Converts a number to a colour: its hexadecimal digits, without leading zeros, are read as an HTML colour. So 0xFF0000 is red, but
    /// 0x00FFFF is white, like "#FFFF". Returns black for an invalid colour, such as 0x0000FF ("#FF").
    /// </summary>
    public static Color FromInt(int value) => TryParseHtml($"#{value:X}", out var color) ? color : Black;

    private static Color FromNibbles(uint rgba) =>
        new((rgba >> 12 & 0xF) / 15f, (rgba >> 8 & 0xF) / 15f, (rgba >> 4 & 0xF) / 15f, (rgba & 0xF) / 15f);

    public readonly uint ToRgba() => Byte(R) << 24 | Byte(G) << 16 | Byte(B) << 8 | Byte(A);

    private static uint Byte(float channel) => (uint)MathF.Round(Math.Clamp(channel, 0, 1) * 255);

    public static explicit operator Vector4(Color color) => new(color.R, color.G, color.B, color.A);
}
