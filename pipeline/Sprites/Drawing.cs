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
        // A hair more than a whole pixel is a rounding error, not ink.
        Width = (int)MathF.Ceiling(picture.Size.X * scale - .01f);
        Height = (int)MathF.Ceiling(picture.Size.Y * scale - .01f);
    }

    /// <summary>Pixels of the whole picture.</summary>
    public int Width { get; }
    public int Height { get; }

    /// <summary>
    /// What is inked of a part of the picture and where it lies, with a margin of pixels around it that show how the
    /// picture goes on, or repeat its edge where it ends. Null where nothing is inked.
    /// </summary>
    public (Bitmap Pixels, SKRectI Ink)? Draw(SKRectI part, int margin)
    {
        var whole = new SKRectI(0, 0, Width, Height);
        part.Intersect(whole);
        var around = SKRectI.Intersect(SKRectI.Inflate(part, margin, margin), whole);
        var drawn = Bitmap.Draw(around.Width, around.Height, canvas =>
        {
            canvas.Translate(-around.Left, -around.Top);
            canvas.Scale(scale);
            canvas.DrawPicture(svg.Picture);
        });
        if (drawn.Inked() is not { } ink) return null;

        // One clear pixel more lets the edge fade out.
        ink.Offset(around.Left, around.Top);
        ink = SKRectI.Intersect(SKRectI.Inflate(ink, 1, 1), part);
        if (ink.IsEmpty) return null;
        var cut = SKRectI.Inflate(ink, margin, margin);
        cut.Offset(-around.Left, -around.Top);
        var pixels = drawn.Crop(cut);
        pixels.BleedColours();
        return (pixels, ink);
    }

    public void Dispose() => svg.Dispose();
}
