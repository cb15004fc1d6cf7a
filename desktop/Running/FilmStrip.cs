using System.Globalization;
using Raylib_cs;

namespace Desktop;

/// <summary>Several moments of a run beside each other in one picture, each with its time: the quick way to judge a movement.</summary>
public sealed class FilmStrip(string file, int count, int columns)
{
    private const int Gap = 4;

    /// <summary>Wider than this a strip is shrunk, so that any viewer shows it.</summary>
    private const int MostWidth = 3840;

    private readonly List<(double Time, Image Picture)> moments = [];

    /// <summary>Takes over the picture of the next moment; the last one completes the strip.</summary>
    public void Add(double time, Image picture)
    {
        var width = Math.Min(picture.Width, (MostWidth + Gap) / columns - Gap);
        if (width < picture.Width) Raylib.ImageResize(ref picture, width, picture.Height * width / picture.Width);
        moments.Add((time, picture));
        if (moments.Count == count) Save();
    }

    private void Save()
    {
        var (width, height) = (moments[0].Picture.Width, moments[0].Picture.Height);
        var rows = (count + columns - 1) / columns;
        var strip = Raylib.GenImageColor(columns * (width + Gap) - Gap, rows * (height + Gap) - Gap, Color.White);
        for (var i = 0; i < moments.Count; i++)
        {
            var (time, picture) = moments[i];
            var (x, y) = (i % columns * (width + Gap), i / columns * (height + Gap));
            Raylib.ImageDraw(ref strip, picture, new Rectangle(0, 0, width, height), new Rectangle(x, y, width, height), Color.White);
            Label(ref strip, time.ToString("0.00", CultureInfo.InvariantCulture), x, y);
            Raylib.UnloadImage(picture);
        }
        Pictures.Save(strip, file);
    }

    private static void Label(ref Image strip, string text, int x, int y)
    {
        Raylib.ImageDrawRectangle(ref strip, x, y, Raylib.MeasureText(text, 10) + 6, 12, new Color(0, 0, 0, 160));
        Raylib.ImageDrawText(ref strip, text, x + 3, y + 1, 10, Color.White);
    }
}
