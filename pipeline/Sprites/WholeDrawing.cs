using Svg.Skia;

namespace Pipeline;

/// <summary>Saves an SVG drawing as one picture, not as a sheet of sprites. The server sends such pictures to the game.</summary>
public static class WholeDrawing
{
    public static void SavePng(string drawing, string file)
    {
        using var svg = new SKSvg();
        var picture = svg.Load(drawing) ?? throw new InvalidDataException($"{drawing} can't be read.");
        var size = picture.CullRect.Size;
        Bitmap.Draw((int)size.Width, (int)size.Height, canvas => canvas.DrawPicture(picture)).SavePng(file);
    }
}
