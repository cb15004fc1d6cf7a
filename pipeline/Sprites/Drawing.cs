using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Pipeline;

/// <summary>A picture that is ready to be drawn at one scale.</summary>
public sealed class Drawing : IDisposable
{
    private readonly SKSvg svg = new();
    private readonly float scale;

    public Drawing(Picture picture, float scale)
    {
        svg.FromSvg(picture.Svg.ToString(SaveOptions.DisableFormatting));
        this.scale = scale;
        // A hundredth more than a whole pixel is a rounding error.
        Width = (int)MathF.Ceiling(picture.Size.X * scale - .01f);
        Height = (int)MathF.Ceiling(picture.Size.Y * scale - .01f);
    }

    /// <summary>Pixels of the whole picture.</summary>
    public int Width { get; }
    public int Height { get; }

    /// <summary>
    /// Draws the picture. Returns its visible part with the gutter around it, and where that lies; null if nothing is visible.
    /// </summary>
    public (Bitmap Pixels, SKRectI Ink)? Draw()
    {
        var drawn = Bitmap.Draw(Width, Height, canvas =>
        {
            canvas.Scale(scale);
            canvas.DrawPicture(svg.Picture);
        });
        return drawn.CutOut(new SKRectI(0, 0, Width, Height), StoredPicture.Gutter);
    }

    public void Dispose() => svg.Dispose();
}
