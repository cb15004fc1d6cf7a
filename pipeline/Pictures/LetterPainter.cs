using System.Numerics;
using Color = Engine.Color;

namespace Pipeline;

/// <summary>Paints a text onto a bitmap from the distance field, as the game does (see <see cref="Font"/>).</summary>
public sealed class LetterPainter(Font font)
{
    private static readonly Color Ink = Color.Html("#1d2233");

    private readonly byte[] distances = File.ReadAllBytes(Resources.FileOf(font.Texture));

    /// <summary>Writes a small name at a point, which is the middle of its left edge.</summary>
    public void WriteCaption(Bitmap bitmap, string name, float x, float y) => Paint(bitmap, new TextLayout(font)
    {
        Text = name, Style = FontStyle.Small, Size = 9, Color = Color.White,
        Box = new Rect(x, -y, 0, 0), Vertical = VerticalAlignment.Middle,
    });

    /// <param name="outline">
    /// Width of the outline in capital heights. The outline is painted twice, once half its width lower, which makes the bottom heavier.
    /// </param>
    public void Paint(Bitmap bitmap, TextLayout text, float outline = 0)
    {
        if (outline > 0)
        {
            foreach (var glyph in text.Glyphs) Paint(bitmap, glyph, text.UsedSize, Ink, outline, -outline / 2);
            foreach (var glyph in text.Glyphs) Paint(bitmap, glyph, text.UsedSize, Ink, outline, 0);
        }
        foreach (var glyph in text.Glyphs) Paint(bitmap, glyph, text.UsedSize, glyph.Color, 0, 0);
    }

    /// <summary>Paints one letter. The bitmap's upper left corner is at (0, 0), and y is negative below it.</summary>
    private void Paint(Bitmap bitmap, Glyph glyph, float size, Color color, float outline, float rise)
    {
        var place = glyph.Box with { X = glyph.Pen.X + glyph.Box.X, Y = glyph.Pen.Y + glyph.Box.Y + rise * size };
        for (var y = Math.Max(0, (int)-place.Top); y < Math.Min(bitmap.Height, -place.Y); y++)
            for (var x = Math.Max(0, (int)place.X); x < Math.Min(bitmap.Width, place.Right); x++)
            {
                var share = new Vector2((x + .5f - place.X) / place.Width, (place.Top + y + .5f) / place.Height);
                if (share.X is < 0 or > 1 || share.Y is < 0 or > 1) continue;
                var distance = (Sample(glyph.Source, share) - .5f) * font.DistanceRange;
                bitmap.Cover(x, y, color, Math.Clamp((distance + outline) * size + .5f, 0, 1));
            }
    }

    /// <summary>Bilinear sample of the distance field, as a GPU takes it.</summary>
    private float Sample(Rect source, Vector2 share)
    {
        var (x, y) = (source.X + share.X * source.Width - .5f, source.Y + share.Y * source.Height - .5f);
        var (left, top) = (MathF.Floor(x), MathF.Floor(y));
        var (width, height) = (font.Texture.Width, font.Texture.Height);
        float At(float column, float row) =>
            distances[Math.Clamp((int)row, 0, height - 1) * width + Math.Clamp((int)column, 0, width - 1)] / 255f;
        return float.Lerp(
            float.Lerp(At(left, top), At(left + 1, top), x - left),
            float.Lerp(At(left, top + 1), At(left + 1, top + 1), x - left), y - top);
    }
}
