using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Pipeline;

/// <summary>A drawn part of a stadium, which can be rendered at the size in which the game stores it.</summary>
internal sealed class Shape : IDisposable
{
    /// <summary>Stored pixels per unit of the stadium's drawing. A unit of the playing field has 68.1 units of the drawing.</summary>
    public const float Scale = 1.25f;

    /// <summary>Drawings are rendered up to this distance from their origin, in units of the drawing. The game never shows more.</summary>
    public const int Reach = 2560;

    /// <summary>Factor by which the drawing is made smaller to find its visible area quickly.</summary>
    private const int SearchReduction = 16;

    private const string Black = "#000000", White = "#ffffff";

    private readonly SKSvg undyed;
    private readonly SKSvg? white;

    public Shape(XElement drawn, StadiumSvg stadium)
    {
        Text = drawn.ToString(SaveOptions.DisableFormatting);
        undyed = Read(Dye(Text, stadium, Black), stadium);
        if (stadium.Dyes.Keys.Any(Text.Contains)) white = Read(Dye(Text, stadium, White), stadium);
        Area = FindVisibleArea();
    }

    public string Text { get; }

    /// <summary>Bounding box of the visible part, in stored pixels from the drawing's origin.</summary>
    public SKRectI Area { get; }

    public DyedPicture Draw() => DyedPicture.Draw(Area, Scale, undyed.Picture!, white?.Picture);

    private static SKSvg Read(string drawn, StadiumSvg stadium)
    {
        var svg = new SKSvg();
        svg.FromSvg($"""
            <svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"
                 viewBox="{-Reach} {-Reach} {2 * Reach} {2 * Reach}"
                 width="{2 * Reach}" height="{2 * Reach}">{stadium.Definitions}{drawn}</svg>
            """);
        return svg;
    }

    /// <summary>
    /// Replaces the team's colour in a drawing by black or white, also in mixed colours. Comparing both results shows where it was.
    /// </summary>
    private static string Dye(string drawn, StadiumSvg stadium, string color)
    {
        foreach (var (mixed, share) in stadium.Dyes)
        {
            if (!drawn.Contains(mixed)) continue;
            var (rgb, dyed) = (SKColor.Parse(mixed), color == White ? 255 * share : 0);
            // In drawings, magenta stands for the team's colour.
            var plain = new SKColor(
                Channel(rgb.Red - 255 * share + dyed), Channel(rgb.Green + dyed), Channel(rgb.Blue - 255 * share + dyed));
            drawn = drawn.Replace(mixed, $"#{plain.Red:x2}{plain.Green:x2}{plain.Blue:x2}");
        }
        return drawn;

        static byte Channel(float value) => (byte)Math.Clamp(MathF.Round(value), 0, 255);
    }

    private SKRectI FindVisibleArea()
    {
        const int side = (int)(2 * Reach * Scale / SearchReduction);
        var small = Bitmap.Draw(side, side, canvas =>
        {
            canvas.Scale(Scale / SearchReduction);
            canvas.DrawPicture(undyed.Picture);
        });
        if (small.FindVisible(new SKRectI(0, 0, side, side), faintest: 0) is not { } ink) return SKRectI.Empty;
        ink.Inflate(1, 1);
        return new SKRectI(Enlarge(ink.Left), Enlarge(ink.Top), Enlarge(ink.Right), Enlarge(ink.Bottom));

        static int Enlarge(int place) => (place - side / 2) * SearchReduction;
    }

    public void Dispose()
    {
        undyed.Dispose();
        white?.Dispose();
    }
}
