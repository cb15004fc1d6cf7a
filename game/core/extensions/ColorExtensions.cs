namespace Orvane.Extensions;

/// <summary>Compares and changes colours. R, G, B and A return a channel as a whole number from 0 to 255, rounded down.</summary>
public static class ColorExtensions
{
    /// <summary>Channel of a colour. <see cref="GetDominantChannel"/> returns A for a colour without a dominant channel.</summary>
    public enum ColorChannel { R = 0, G = 1, B = 2, A = 3 }

    public static int R(this Color color) => (int)(color.R * 255);
    public static int G(this Color color) => (int)(color.G * 255);
    public static int B(this Color color) => (int)(color.B * 255);
    public static int A(this Color color) => (int)(color.A * 255);

    /// <summary>Returns true if the distance between two colours is at most the threshold. Alpha is ignored.</summary>
    public static bool ColorComparison(this Color col1, Color col2, float threshold)
    {
        var (r, g, b) = (col1.R - col2.R, col1.G - col2.G, col1.B - col2.B);
        return r * r + g * g + b * b <= threshold * threshold;
    }

    public static ColorChannel GetDominantChannel(this Color color)
    {
        var (r, g, b, _) = color;
        if (r > b && r > g) return ColorChannel.R;
        if (g > r && g > b) return ColorChannel.G;
        return b > r && b > g ? ColorChannel.B : ColorChannel.A;
    }

    public static bool ColorHueComparison(this Color col1, Color col2) => col1.GetDominantChannel() == col2.GetDominantChannel();

    /// <summary>Returns the hue in degrees: red is 360, greys are 0.</summary>
    public static float GetHue(this Color color)
    {
        var (r, g, b) = (color.R(), color.G(), color.B());
        var max = Math.Max(r, Math.Max(g, b));
        float range = max - Math.Min(r, Math.Min(g, b));
        if (range == 0) return 0;
        var sixth = b == max ? (r - g) / range + 4 : g == max ? (b - r) / range + 2 : (g - b) / range + 6;
        return sixth > 6 ? 60 * sixth - 360 : 60 * sixth;
    }

    /// <summary>Returns the perceived brightness, 0 to 255.</summary>
    public static int GetBrightness(this Color color) => (int)Math.Round((color.R * 0.3 + color.G * 0.59 + color.B * 0.11) * 255);

    /// <summary>
    /// Returns the contrast ratio of two colours as WCAG 2 defines it, from 1 to 21. Letters need 4.5 to be readable, large ones 3.
    /// </summary>
    public static float GetContrast(this Color color, Color other)
    {
        var (a, b) = (Luminance(color), Luminance(other));
        return (MathF.Max(a, b) + 0.05f) / (MathF.Min(a, b) + 0.05f);

        static float Luminance(Color color) => 0.2126f * Linear(color.R) + 0.7152f * Linear(color.G) + 0.0722f * Linear(color.B);
        static float Linear(float channel) => channel <= 0.04045f ? channel / 12.92f : MathF.Pow((channel + 0.055f) / 1.055f, 2.4f);
    }

    /// <summary>Darkens a colour down to black at −1, or lightens it up to white at 1.</summary>
    public static Color AdjustBrightness(this Color color, float correctionFactor)
    {
        return ColorUtils.FromArgb(color.A(), Adjusted(color.R()), Adjusted(color.G()), Adjusted(color.B()));

        int Adjusted(float channel) =>
            (int)(correctionFactor < 0 ? channel * (1 + correctionFactor) : (255 - channel) * correctionFactor + channel);
    }

    public static Color SetAlpha(this Color color, float alpha) => color.WithAlpha(alpha);

    /// <summary>Adds to hue (degrees), saturation and value (0 to 1). The result is opaque.</summary>
    public static Color AdjustHSV(this Color color, double h, double s, double v)
    {
        ColorUtils.ColorToHSV(color, out var hue, out var saturation, out var value);
        return ColorUtils.ColorFromHSV(hue + h, saturation + s, value + v);
    }
}
