using System.Globalization;
using Raylib_cs;
using Color = Raylib_cs.Color;
using Image = Raylib_cs.Image;

namespace Tools;

/// <summary>Combines screenshots of several moments in one picture, each labelled with its time, to judge animations at a glance.</summary>
/// <param name="columns">Screenshots per row; null for the number at which they are largest.</param>
public sealed class FilmStrip(string file, int count, int? columns)
{
    private const int Gap = 4;
    private const int LabelSize = 20;

    /// <summary>Largest width of a strip in pixels, without gaps. Wider strips are scaled down.</summary>
    private const int MostWidth = 1920;
    /// <summary>Largest height of a strip in pixels, without gaps. Taller strips are scaled down.</summary>
    private const int MostHeight = 1200;

    private readonly List<(double Time, Image Picture)> moments = [];
    private int perRow;
    private float scale;

    /// <summary>Adds the picture of the next moment. After the last one, saves the strip and unloads all pictures.</summary>
    public void Add(double time, Image picture)
    {
        if (moments.Count == 0)
        {
            perRow = columns ?? Enumerable.Range(1, count).MaxBy(n => ScaleOf(picture, n));
            scale = ScaleOf(picture, perRow);
        }
        if (scale < 1) Raylib.ImageResize(ref picture, (int)(picture.Width * scale), (int)(picture.Height * scale));
        moments.Add((time, picture));
        if (moments.Count == count) Save();
    }

    /// <summary>Scale at which all screenshots fit into a picture with this number of columns; 1 at most.</summary>
    private float ScaleOf(Image picture, int columns) =>
        MathF.Min(1, MathF.Min((float)MostWidth / (columns * picture.Width), (float)MostHeight / (RowsOf(columns) * picture.Height)));

    private int RowsOf(int columns) => (count + columns - 1) / columns;

    private void Save()
    {
        var (width, height) = (moments[0].Picture.Width, moments[0].Picture.Height);
        var strip = Raylib.GenImageColor(perRow * (width + Gap) - Gap, RowsOf(perRow) * (height + Gap) - Gap, Color.White);
        for (var i = 0; i < moments.Count; i++)
        {
            var (time, picture) = moments[i];
            var (x, y) = (i % perRow * (width + Gap), i / perRow * (height + Gap));
            Raylib.ImageDraw(ref strip, picture, new Rectangle(0, 0, width, height), new Rectangle(x, y, width, height), Color.White);
            Label(ref strip, time.ToString("0.00", CultureInfo.InvariantCulture), x, y);
            Raylib.UnloadImage(picture);
        }
        Screenshot.Save(strip, file);
    }

    private static void Label(ref Image strip, string text, int x, int y)
    {
        Raylib.ImageDrawRectangle(ref strip, x, y, Raylib.MeasureText(text, LabelSize) + 8, LabelSize + 2, new Color(0, 0, 0, 160));
        Raylib.ImageDrawText(ref strip, text, x + 4, y + 1, LabelSize, Color.White);
    }
}
