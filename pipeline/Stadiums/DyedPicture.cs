using SkiaSharp;

namespace Pipeline;

/// <summary>
/// Picture of a part of a stadium, with colours premultiplied by alpha. For each pixel, it also stores the share of a team's colour.
/// </summary>
internal sealed class DyedPicture(SKRectI area)
{
    private readonly byte[] pixels = new byte[area.Width * area.Height * 4];
    private byte[]? dye;

    public SKRectI Area => area;
    public bool IsDyed => dye != null;
    public int AlphaAt(int pixel) => pixels[pixel * 4 + 3];

    /// <param name="undyed">The drawing with black in place of a team's colour.</param>
    /// <param name="white">The drawing with white in place of a team's colour; null if it has no team's colour.</param>
    public static DyedPicture Draw(SKRectI area, float scale, SKPicture undyed, SKPicture? white)
    {
        var picture = new DyedPicture(area);
        Fill(picture.pixels, undyed);
        if (white == null) return picture;
        var whitened = new byte[picture.pixels.Length];
        Fill(whitened, white);
        picture.dye = new byte[area.Width * area.Height];
        for (var i = 0; i < picture.dye.Length; i++) picture.dye[i] = (byte)Math.Max(0, whitened[i * 4 + 1] - picture.pixels[i * 4 + 1]);
        return picture;

        unsafe void Fill(byte[] target, SKPicture drawing)
        {
            fixed (byte* data = target)
            {
                var format = new SKImageInfo(area.Width, area.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
                using var surface = SKSurface.Create(format, (nint)data);
                surface.Canvas.Translate(-area.Left, -area.Top);
                surface.Canvas.Scale(scale);
                surface.Canvas.Translate(-Shape.Reach, -Shape.Reach);
                surface.Canvas.DrawPicture(drawing);
            }
        }
    }

    /// <summary>Blends a pixel of another drawing over a pixel of this one.</summary>
    public void Cover(int pixel, DyedPicture other, int from)
    {
        var rest = 255 - other.AlphaAt(from);
        for (var channel = 0; channel < 4; channel++)
            pixels[pixel * 4 + channel] = (byte)(other.pixels[from * 4 + channel] + Share(pixels[pixel * 4 + channel], rest));
        var added = other.dye?[from] ?? 0;
        if (dye == null && added == 0) return;
        dye ??= new byte[area.Width * area.Height];
        dye[pixel] = (byte)(added + Share(dye[pixel], rest));
    }

    /// <summary>
    /// Blends a pixel of another drawing over a pixel of this one, but keeps this one's alpha. Transparent pixels stay transparent.
    /// </summary>
    public void Tint(int pixel, DyedPicture other, int from)
    {
        var (there, rest) = (pixels[pixel * 4 + 3], 255 - other.AlphaAt(from));
        if (there == 0) return;
        for (var channel = 0; channel < 3; channel++)
            pixels[pixel * 4 + channel] = (byte)(Share(other.pixels[from * 4 + channel], there) + Share(pixels[pixel * 4 + channel], rest));
        if (dye != null) dye[pixel] = Share(dye[pixel], rest);
    }

    /// <summary>
    /// Finds the longest range of rows that are opaque on both sides of the middle (x = 0). Both sides are checked equally far, up to the
    /// nearer end of the picture. Returns an empty range if there are no such rows.
    /// </summary>
    public (int Top, int Bottom) FindOpaqueRows()
    {
        var columns = Enumerable.Range(area.Left, area.Width)
            .Where(x => Enumerable.Range(0, area.Height).Any(y => AlphaAt(x, y) > 0)).ToList();
        var reach = columns.Count == 0 ? 0 : Math.Min(-columns[0], columns[^1]) - 1; // without the antialiased edge
        var (first, longest) = (0, (Top: 0, Bottom: 0));
        for (var y = 0; y < area.Height && reach > 0; y++)
        {
            if (Enumerable.Range(-reach, 2 * reach).Any(x => AlphaAt(x, y) < 255)) first = y + 1;
            else if (y + 1 - first > longest.Bottom - longest.Top) longest = (first, y + 1);
        }
        return (longest.Top + area.Top, longest.Bottom + area.Top);

        int AlphaAt(int x, int y) => this.AlphaAt(y * area.Width + x - area.Left);
    }

    /// <summary>Returns the picture without the teams' colours. The game draws <see cref="Dyed"/> over it.</summary>
    public Bitmap Undyed()
    {
        var bitmap = Convert((target, pixel) =>
        {
            // Makes the picture more opaque, because the team's colour will be drawn over it and cover a part of each pixel.
            var left = pixels[pixel * 4 + 3] - (dye?[pixel] ?? 0);
            if (left <= 0) return;
            for (var channel = 0; channel < 3; channel++) target[channel] = (byte)Math.Min(255, pixels[pixel * 4 + channel] * 255 / left);
            target[3] = (byte)(left * 255 / (255 - (dye?[pixel] ?? 0)));
        });
        if (dye == null) return bitmap;
        // Where a team's colour covers a pixel completely, the pixel below gets the colour of its neighbours. Otherwise, the background
        // would show through at the edge of the dyed area.
        bitmap.BleedColors();
        for (var i = 0; i < dye.Length; i++)
            if (dye[i] == 255) bitmap.Pixels[i * 4 + 3] = 255;
        return bitmap;
    }

    /// <summary>Returns a white picture, whose alpha is the share of a team's colour. The game tints it.</summary>
    public Bitmap Dyed() => Convert((target, pixel) => (target[0], target[1], target[2], target[3]) = (255, 255, 255, dye![pixel]));

    private delegate void Converter(Span<byte> target, int pixel);

    private Bitmap Convert(Converter convert)
    {
        var bitmap = new Bitmap(area.Width, area.Height);
        for (var i = 0; i < area.Width * area.Height; i++) convert(bitmap.Pixels.AsSpan(i * 4, 4), i);
        return bitmap;
    }

    private static byte Share(int value, int of) => (byte)((value * of + 127) / 255);
}
