using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>A texture's pixels as the card wants them: colours multiplied by alpha, and copies of half and a quarter the size.</summary>
/// <remarks>Its loops go over millions of pixels but run only a few times, so they are compiled in full before the first.</remarks>
internal sealed class PagePixels
{
    /// <summary>Sprites on a page keep four pixels apart, so that two halvings don't mix neighbours.</summary>
    public const int PageHalvings = 2;

    private PagePixels(int width, int height, byte[] pixels, int halvings)
    {
        (Width, Height) = (width, height);
        Levels = new byte[halvings + 1][];
        Levels[0] = pixels;
        for (var level = 1; level <= halvings; level++) Levels[level] = Halve(Levels[level - 1], width >> (level - 1), height >> (level - 1));
    }

    public int Width { get; }
    public int Height { get; }
    public byte[][] Levels { get; }

    /// <summary>Reads a page that the pipeline made.</summary>
    public static PagePixels Read(Texture texture)
    {
        byte[] bytes;
        try { bytes = File.ReadAllBytes(Resources.FileOf(texture)); }
        catch (IOException fault)
        {
            EngineLog.Error($"The pictures of {texture.Name} are missing: {fault.Message}");
            return new PagePixels(texture.Width, texture.Height, new byte[texture.Width * texture.Height * 4], PageHalvings);
        }
        var pixels = texture.Name.EndsWith(".gray") ? Spread(bytes) : Decode(bytes);
        return new PagePixels(texture.Width, texture.Height, pixels, texture.FullSizeOnly ? 0 : PageHalvings);
    }

    /// <summary>Takes pixels that were made in play.</summary>
    public static byte[] Multiplied(Texture texture)
    {
        var pixels = texture.Pixels!.AsSpan().ToArray();
        Multiply(pixels);
        return pixels;
    }

    private static unsafe byte[] Decode(byte[] file)
    {
        var image = Raylib.LoadImageFromMemory(".qoi", file);
        var pixels = new ReadOnlySpan<byte>(image.Data, image.Width * image.Height * 4).ToArray();
        Raylib.UnloadImage(image);
        Multiply(pixels);
        return pixels;
    }

    /// <summary>Gives every channel the one that is stored.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static byte[] Spread(byte[] distances)
    {
        var pixels = new byte[distances.Length * 4];
        var whole = MemoryMarshal.Cast<byte, uint>(pixels.AsSpan());
        for (var i = 0; i < distances.Length; i++) whole[i] = distances[i] * 0x01010101u;
        return pixels;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Multiply(byte[] pixels)
    {
        var whole = MemoryMarshal.Cast<byte, uint>(pixels.AsSpan());
        for (var i = 0; i < whole.Length; i++)
        {
            var pixel = whole[i];
            var alpha = pixel >> 24;
            if (alpha == 255) continue;
            // Red and blue at once, sixteen bits apart; 257 / 65536 stands for 1 / 255.
            var redBlue = (pixel & 0x00FF00FF) * alpha + 0x00800080;
            var green = (pixel >> 8 & 0xFF) * alpha + 0x80;
            redBlue = redBlue + (redBlue >> 8 & 0x00FF00FF) >> 8 & 0x00FF00FF;
            green = green + (green >> 8) & 0xFF00;
            whole[i] = alpha << 24 | redBlue | green;
        }
    }

    /// <summary>Gives colours back what alpha took from them.</summary>
    public static void Divide(Span<byte> pixels)
    {
        for (var i = 0; i < pixels.Length; i += 4)
        {
            int alpha = pixels[i + 3];
            if (alpha is 0 or 255) continue;
            for (var channel = i; channel < i + 3; channel++) pixels[channel] = (byte)Math.Min(255, (pixels[channel] * 255 + alpha / 2) / alpha);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static byte[] Halve(byte[] pixels, int width, int height)
    {
        var (halfWidth, halfHeight) = (width / 2, height / 2);
        var half = new byte[halfWidth * halfHeight * 4];
        var from = MemoryMarshal.Cast<byte, uint>(pixels.AsSpan());
        var to = MemoryMarshal.Cast<byte, uint>(half.AsSpan());
        for (var y = 0; y < halfHeight; y++)
        {
            var upper = from.Slice(y * 2 * width, width);
            var lower = from.Slice((y * 2 + 1) * width, width);
            for (var x = 0; x < halfWidth; x++)
                to[y * halfWidth + x] = MeanUp(MeanDown(upper[x * 2], upper[x * 2 + 1]), MeanDown(lower[x * 2], lower[x * 2 + 1]));
        }
        return half;

        // Means of all four channels at once; one rounds down and one up, so that nothing grows darker.
        static uint MeanDown(uint a, uint b) => (a & b) + (((a ^ b) & 0xFEFEFEFE) >> 1);
        static uint MeanUp(uint a, uint b) => (a | b) - (((a ^ b) & 0xFEFEFEFE) >> 1);
    }
}
