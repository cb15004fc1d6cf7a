using SkiaSharp;

namespace Pipeline;

/// <summary>Draws stored sprites as the game does: from the pages that the pipeline has written.</summary>
public sealed class Pages
{
    private readonly Dictionary<Texture, SKImage> pages = [];

    /// <summary>Draws a sprite with the upper left corner of its box at the canvas's origin, in units of its drawing.</summary>
    public void Draw(SKCanvas canvas, Sprite sprite)
    {
        if (!pages.TryGetValue(sprite.Texture, out var page))
            pages.Add(sprite.Texture, page = SKImage.FromBitmap(Qoi.Load(Resources.FileOf(sprite.Texture)).ToSkia()));
        canvas.DrawImage(page, ToSkia(sprite.Source), ToSkia(sprite.TrimmedRect), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.None));
    }

    private static SKRect ToSkia(Rect rect) => SKRect.Create(rect.X, rect.Y, rect.Width, rect.Height);
}
