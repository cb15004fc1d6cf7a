/*
 * Lays out the sprites in rows from left to right, then paints them and their guide lines, and
 * finally the captions. The layout comes first because the bitmap's height depends on it. The
 * places it collects, each with a position and scale, drive both later passes. DrawSprite works in
 * the sprite's own units and leaves scaling to the canvas.
 */
using System.Numerics;
using SkiaSharp;

namespace Pipeline;

/// <summary>Draws every sprite of a sheet with its name, and with lines for box, pivot, slice borders and marks.</summary>
public static class ContactSheet
{
    private const int SheetWidth = 1800, Margin = 12, Caption = 18, LargestSide = 320;
    /// <summary>
    /// Estimated pixels per character, used only to reserve room for captions.
    /// </summary>
    private const float LetterWidth = 6.5f;

    private static readonly LetterPainter Painter = new(Resources.Font);

    private static readonly SKColor Paper = new(0xFF35548D), BoxColor = new(0x60FFFFFF);
    private static readonly SKColor CutColor = new(0xFFFF4FD8), PivotColor = new(0xFFFFE14F), MarkColor = new(0xFF4FFFE1);

    public static Bitmap Draw(string sheet)
    {
        var sprites = Resources.Sprites(sheet);
        if (sprites.Count == 0) throw new ArgumentException($"There is no sheet '{sheet}'. content/art/sheets.json lists all.");

        var places = new List<(Sprite Sprite, float X, float Y, float Scale)>();
        var (x, y, rowHeight) = (Margin, Margin, 0);
        foreach (var sprite in sprites.Values)
        {
            // Shows the sprite at the resolution of its texture, unless its longer side would then
            // exceed LargestSide. With 200 source pixels for a width of 100, the first value is 2;
            // a size of 400 by 100 limits it to 320 / 400 = .8.
            var scale = Math.Min(sprite.Source.Width / sprite.TrimmedRect.Width, LargestSide / Math.Max(sprite.Size.X, sprite.Size.Y));
            var (width, height) = ((int)(sprite.Size.X * scale), (int)(sprite.Size.Y * scale) + Caption);
            width = Math.Max(width, (int)(sprite.Name.Length * LetterWidth));
            // Starts a new row below the tallest sprite of the current one, whose height includes
            // the caption.
            if (x + width > SheetWidth - Margin) (x, y, rowHeight) = (Margin, y + rowHeight + Margin, 0);
            places.Add((sprite, x, y, scale));
            (x, rowHeight) = (x + width + Margin, Math.Max(rowHeight, height));
        }

        var pages = new Dictionary<Texture, SKImage>();
        var drawn = Bitmap.Draw(SheetWidth, y + rowHeight + Margin, canvas =>
        {
            canvas.Clear(Paper);
            foreach (var (sprite, left, top, scale) in places)
            {
                canvas.Save();
                canvas.Translate(left, top);
                canvas.Scale(scale);
                // The canvas is scaled, so a length of 1 / scale comes out as one pixel on the
                // sheet.
                DrawSprite(canvas, sprite, pages, 1 / scale);
                canvas.Restore();
            }
        });
        // Captions go straight onto the finished bitmap, not through the canvas. WriteCaption
        // expects the middle of the text's left edge, hence half the caption's height below the
        // sprite.
        foreach (var (sprite, left, top, scale) in places)
            Painter.WriteCaption(drawn, sprite.Name, left, top + sprite.Size.Y * scale + Caption / 2);
        return drawn;
    }

    private static void DrawSprite(SKCanvas canvas, Sprite sprite, Dictionary<Texture, SKImage> pages, float pixel)
    {
        // Sprites that share a texture share its decoded image, so the file is loaded once per
        // sheet.
        if (!pages.TryGetValue(sprite.Texture, out var page))
            pages.Add(sprite.Texture, page = SKImage.FromBitmap(Qoi.Load(Resources.FileOf(sprite.Texture)).ToSkia()));
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.None);
        canvas.DrawImage(page, ToSkia(sprite.Source), ToSkia(sprite.TrimmedRect), sampling);

        using var line = new SKPaint { Style = SKPaintStyle.Stroke, StrokeWidth = pixel, Color = BoxColor };
        canvas.DrawRect(0, 0, sprite.Size.X, sprite.Size.Y, line);

        line.Color = CutColor;
        var cut = sprite.SliceBorders;
        if (cut != Vector4.Zero)
        {
            // Borders are distances from the edges: with a width of 100, a Z of 20 puts the right
            // line at 80.
            foreach (var x in new[] { cut.X, sprite.Size.X - cut.Z }) canvas.DrawLine(x, 0, x, sprite.Size.Y, line);
            foreach (var y in new[] { cut.Y, sprite.Size.Y - cut.W }) canvas.DrawLine(0, y, sprite.Size.X, y, line);
        }

        line.StrokeWidth = 2 * pixel;
        line.Color = MarkColor;
        foreach (var mark in sprite.Marks.Values) canvas.DrawCircle(mark.X, mark.Y, 4 * pixel, line);
        line.Color = PivotColor;
        canvas.DrawLine(sprite.Pivot.X - 6 * pixel, sprite.Pivot.Y, sprite.Pivot.X + 6 * pixel, sprite.Pivot.Y, line);
        canvas.DrawLine(sprite.Pivot.X, sprite.Pivot.Y - 6 * pixel, sprite.Pivot.X, sprite.Pivot.Y + 6 * pixel, line);
    }

    private static SKRect ToSkia(Rect rect) => SKRect.Create(rect.X, rect.Y, rect.Width, rect.Height);
}
