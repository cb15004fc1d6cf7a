using SkiaSharp;
using Svg.Skia;

namespace Pipeline;

/// <summary>An image with four bytes per pixel and rows from the top. Colours are not premultiplied by alpha.</summary>
public sealed class Bitmap(int width, int height)
{
    /// <summary>A pixel with less alpha than this (0 to 255) has an imprecise colour, and gets that of a neighbour.</summary>
    private const int Faint = 8;

    public int Width => width;
    public int Height => height;
    public byte[] Pixels { get; init; } = new byte[width * height * 4];

    public static Bitmap Draw(int width, int height, Action<SKCanvas> draw)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        draw(surface.Canvas);
        var bitmap = new Bitmap(width, height);
        unsafe
        {
            var format = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
            fixed (byte* pixels = bitmap.Pixels) surface.ReadPixels(format, (nint)pixels, width * 4, 0, 0);
        }
        return bitmap;
    }

    /// <summary>Draws an SVG file in its own size.</summary>
    public static Bitmap DrawFile(string file)
    {
        using var svg = new SKSvg();
        var picture = svg.Load(file) ?? throw new InvalidDataException($"{file} can't be read.");
        return Draw((int)picture.CullRect.Width, (int)picture.CullRect.Height, canvas => canvas.DrawPicture(picture));
    }

    public SKBitmap ToSkia()
    {
        var skia = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        System.Runtime.InteropServices.Marshal.Copy(Pixels, 0, skia.GetPixels(), Pixels.Length);
        return skia;
    }

    public void SavePng(string file)
    {
        using var skia = ToSkia();
        using var stream = File.Create(file);
        skia.Encode(stream, SKEncodedImageFormat.Png, 100);
    }

    /// <summary>Returns the bounding box of the visible pixels in a part of this bitmap; null if there are none.</summary>
    /// <param name="faintest">Pixels with no more alpha than this don't count.</param>
    public SKRectI? FindVisible(SKRectI part, int faintest = 1)
    {
        var (left, top, right, bottom) = (width, height, 0, 0);
        for (var y = part.Top; y < part.Bottom; y++)
            for (var x = part.Left; x < part.Right; x++)
                if (Pixels[(y * width + x) * 4 + 3] > faintest)
                    (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), Math.Max(bottom, y + 1));
        return right > 0 ? new SKRectI(left, top, right, bottom) : null;
    }

    /// <summary>
    /// Cuts the visible pixels out of a part of this bitmap, and returns them with their position; null if nothing is visible. The margin
    /// around them shows the neighbouring pixels. Beyond the bitmap's border, it repeats the outermost pixels.
    /// </summary>
    public (Bitmap Pixels, SKRectI Ink)? CutOut(SKRectI part, int margin)
    {
        part.Intersect(new SKRectI(0, 0, width, height));
        if (FindVisible(part) is not { } ink) return null;
        // One more transparent pixel lets the edge fade out.
        ink = SKRectI.Intersect(SKRectI.Inflate(ink, 1, 1), part);
        var pixels = Crop(SKRectI.Inflate(ink, margin, margin));
        pixels.BleedColors();
        return (pixels, ink);
    }

    /// <summary>
    /// Reduces a picture to one column if all its columns are equal, and to one row if all rows are. Stretched to the old size, it looks
    /// the same.
    /// </summary>
    /// <param name="margin">Number of pixels to keep on each side of the remaining column or row.</param>
    public Bitmap Squeeze(int margin)
    {
        var wide = Enumerable.Range(0, height).All(y => Row(y)[4..].SequenceEqual(Row(y)[..^4]));
        var high = Enumerable.Range(1, height - 1).All(y => Row(y).SequenceEqual(Row(0)));
        return wide || high ? Crop(new SKRectI(0, 0, wide ? 1 + 2 * margin : width, high ? 1 + 2 * margin : height)) : this;
    }

    private Span<byte> Row(int y) => Pixels.AsSpan(y * width * 4, width * 4);

    /// <summary>Returns a part of this bitmap. Beyond the border, the outermost pixels are repeated.</summary>
    public Bitmap Crop(SKRectI part)
    {
        var cropped = new Bitmap(part.Width, part.Height);
        for (var y = 0; y < part.Height; y++)
        {
            var row = Math.Clamp(part.Top + y, 0, height - 1) * width;
            for (var x = 0; x < part.Width; x++)
                Array.Copy(Pixels, (row + Math.Clamp(part.Left + x, 0, width - 1)) * 4, cropped.Pixels, (y * part.Width + x) * 4, 4);
        }
        return cropped;
    }

    /// <summary>
    /// Gives transparent pixels the colour of the nearest visible one. Otherwise, filtering and mipmaps would mix other colours into edges.
    /// </summary>
    public void BleedColors()
    {
        var distances = new int[width * height];
        for (var i = 0; i < distances.Length; i++) distances[i] = Pixels[i * 4 + 3] < Faint ? int.MaxValue / 2 : 0;

        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++) TakeFromNeighbours(x, y, -1);
        for (var y = height - 1; y >= 0; y--)
            for (var x = width - 1; x >= 0; x--) TakeFromNeighbours(x, y, 1);

        // Compares the four neighbours that this pass has visited before. In distances, a diagonal step counts 3, any other step 2.
        void TakeFromNeighbours(int x, int y, int back)
        {
            var to = y * width + x;
            Take(x + back, y, 2);
            Take(x, y + back, 2);
            Take(x + back, y + back, 3);
            Take(x - back, y + back, 3);

            void Take(int fromX, int fromY, int step)
            {
                if (fromX < 0 || fromX >= width || fromY < 0 || fromY >= height) return;
                var from = fromY * width + fromX;
                if (distances[from] + step >= distances[to]) return;
                distances[to] = distances[from] + step;
                Pixels.AsSpan(from * 4, 3).CopyTo(Pixels.AsSpan(to * 4));
            }
        }
    }

    /// <summary>Blends a colour over an opaque pixel.</summary>
    public void Cover(int x, int y, Engine.Color color, float opacity)
    {
        var pixel = Pixels.AsSpan((y * width + x) * 4, 3);
        opacity *= color.A;
        pixel[0] = (byte)MathF.Round(float.Lerp(pixel[0], color.R * 255, opacity));
        pixel[1] = (byte)MathF.Round(float.Lerp(pixel[1], color.G * 255, opacity));
        pixel[2] = (byte)MathF.Round(float.Lerp(pixel[2], color.B * 255, opacity));
    }

    public void Paste(Bitmap bitmap, int left, int top)
    {
        for (var y = 0; y < bitmap.Height; y++)
            Array.Copy(bitmap.Pixels, y * bitmap.Width * 4, Pixels, ((top + y) * width + left) * 4, bitmap.Width * 4);
    }
}
