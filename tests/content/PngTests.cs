using Engine;
using SkiaSharp;

namespace Tests;

public sealed class PngTests
{
    [Fact]
    public void Reading_a_damaged_png_does_not_throw()
    {
        using var drawn = new SKBitmap(3, 2);
        drawn.SetPixel(1, 1, SKColors.Red);
        var file = drawn.Encode(SKEncodedImageFormat.Png, 100).ToArray();
        Assert.Equal([255, 0, 0, 255], Png.Read("whole", file)!.Pixels!.AsSpan(16, 4).ToArray());
        for (var place = 0; place < file.Length; place++)
        {
            var damaged = file.ToArray();
            for (var value = 0; value < 256; value++)
            {
                damaged[place] = (byte)value;
                Png.Read("damaged", damaged);
            }
            Png.Read("cut", file.AsSpan(0, place));
        }
    }
}
