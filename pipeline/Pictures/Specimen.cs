/*
 * Composes one tall picture that shows the font in typical uses. Draw creates an instance, whose
 * field initialiser paints the background, and then lets four methods add their sections to the
 * same page. All lettering goes through Set, which lays out a text and paints it, while Fill makes
 * the plain areas behind it. Positions count in pixels from the upper left corner of the page.
 */
using SkiaSharp;
using Color = Engine.Color;

namespace Pipeline;

/// <summary>Draws samples of all lettering styles: headlines, buttons, a table, reading text and every character.</summary>
public sealed class Specimen
{
    private const int Width = 1600, Height = 2100;

    private const string Story =
        "Six minutes left, 17 points down, and it rains. Coach Quigley calls the “Flying Jigsaw”: Żaneta jumps, Björn throws, " +
        "and little Ike (aged 11½, he says) catches the ball with his knees. 24 - 17! Why not? " +
        "Tickets cost <color=#ffc531>£12.50</color> or <color=#3ecf6b>€14</color>.";

    /// <summary>
    /// Each row needs ten cells, one for each entry of edges in DrawTable.
    /// </summary>
    private static readonly string[][] Table =
    [
        ["#", "Team", "P", "W", "D", "L", "PF", "PA", "+/−", "Pts"],
        ["1", "Harbour Hawks", "11", "9", "1", "1", "287", "114", "+173", "28"],
        ["2", "Łódź Lanterns", "11", "8", "1", "2", "241", "150", "+91", "25"],
        ["3", "Copper Kettles", "11", "7", "0", "4", "198", "161", "+37", "21"],
        ["4", "Zürich Zebras", "11", "5", "2", "4", "170", "171", "−1", "17"],
        ["5", "Thunder Snails", "11", "3", "1", "7", "111", "208", "−97", "10"],
        ["6", "Århus Acorns", "11", "1", "1", "9", "96", "299", "−203", "4"],
    ];

    private static readonly Color Navy = Color.Html("#16233f"), Blue = Color.Html("#24406e"), Gold = Color.Html("#ffc531"),
        Green = Color.Html("#3ecf6b"), Red = Color.Html("#ef4b4b"), Paper = Color.Html("#f6f3e8"), Ink = Color.Html("#1d2233");

    private readonly Font font = Resources.Font;
    private readonly LetterPainter painter = new(Resources.Font);
    /// <summary>
    /// The background must be opaque everywhere, because Bitmap.Cover, which Fill uses, blends only
    /// red, green and blue and leaves alpha as it is.
    /// </summary>
    private readonly Bitmap page = Bitmap.Draw(Width, Height, canvas =>
    {
        canvas.Clear(ToSkia(Navy));
        using var sky = new SKPaint { Color = new SKColor(0xFF3F6FB5) };
        canvas.DrawRect(0, 0, Width, 620, sky);
    });

    public static Bitmap Draw()
    {
        var specimen = new Specimen();
        specimen.DrawHeadlines();
        specimen.DrawTable();
        specimen.DrawReading();
        specimen.DrawCharacters();
        return specimen.page;
    }

    private void DrawHeadlines()
    {
        Set("Touchdown!", FontStyle.Sport, 192, 0, 40, Width, 230, Gold, HorizontalAlignment.Center, outline: .1f);
        Set("★ Final game 24 - 17 ★", FontStyle.Sport, 76, 0, 290, Width, 110, Paper, HorizontalAlignment.Center, outline: .1f);
        (string Label, Color Face, Color Letters)[] buttons =
            [("Play now", Green, Ink), ("Leagues", Gold, Ink), ("Team", Blue, Paper), ("Store", Blue, Paper), ("Quit", Red, Paper)];
        // Five buttons of 260 pixels with gaps of 25 run from 100 to 1500, which leaves 100 pixels
        // free on both sides.
        var x = 100;
        foreach (var (label, face, letters) in buttons)
        {
            Fill(x, 462, 260, 90, face);
            Set(label, FontStyle.Sport, 40, x, 462, 260, 90, letters, HorizontalAlignment.Center);
            x += 285;
        }
    }

    private void DrawTable()
    {
        // The boxes of the cells have no width, so each number is an anchor: the left edge of the
        // team names, but the right edge of all other columns. Numbers thus line up at their last
        // digit.
        int[] edges = [108, 142, 500, 560, 620, 680, 752, 824, 904, 966];
        Fill(66, 690, 910, 58, Blue);
        for (var row = 0; row < Table.Length; row++)
            for (var column = 0; column < edges.Length; column++)
            {
                var isName = column == 1;
                // The header row and the points in column 9 stand out in gold.
                var color = row == 0 || column == 9 ? Gold : Paper;
                var alignment = isName ? HorizontalAlignment.Left : HorizontalAlignment.Right;
                // Rows are 48 pixels apart but their boxes are 58 high, as high as the header's
                // blue bar, so that the text is centred in the bar. The boxes overlap without
                // harm, since only letters are painted.
                Set(Table[row][column], row == 0 ? FontStyle.Sport : FontStyle.Text, 20, edges[column], 690 + row * 48, 0, 58,
                    color, alignment, isTable: !isName);
            }
        Set("Il1 O0Q S5 B8 Z2\nG6 9g rn m cl d\n11:47 1st & 10", FontStyle.Text, 52, 1030, 690, 540, 270, Paper);
        Set("IL1 O0Q S5 B8 Z2 G6 11:47", FontStyle.Sport, 36, 1030, 970, 540, 70, Gold);
    }

    private void DrawReading()
    {
        Set(Story, FontStyle.Text, 24, 62, 1070, 1480, 140, Paper, wraps: true);
        Set(Story, FontStyle.Text, 18, 62, 1220, 820, 140, Paper, wraps: true);
        Set(Story, FontStyle.Small, 14, 940, 1220, 600, 140, Paper, wraps: true);
    }

    /// <summary>
    /// The sections have no fixed height. Each style starts 16 pixels below the measured end of the
    /// one before, so a font with more letters pushes the rest down.
    /// </summary>
    private void DrawCharacters()
    {
        var y = 1390;
        foreach (var style in new[] { FontStyle.Sport, FontStyle.Text, FontStyle.Small })
        {
            // The spaces between the characters give the wrapping places to break the line.
            var all = string.Join(' ', font[style].Letters.Keys.Order());
            var size = style == FontStyle.Small ? 14 : 22;
            // A height of 0 is enough here, because wrapped text is aligned to the top of its box
            // and runs down from there.
            y += (int)Set(all, style, size, 62, y, 1480, 0, Paper, wraps: true) + 16;
        }
    }

    /// <summary>
    /// Lays out and paints one text, and returns its measured height. Wrapped text starts at the
    /// top of the box, other text is centred vertically in it.
    /// </summary>
    private float Set(string text, FontStyle style, float size, float x, float y, float width, float height, Color color,
        HorizontalAlignment alignment = HorizontalAlignment.Left, float outline = 0, bool wraps = false, bool isTable = false)
    {
        // The layout's Y axis points up, with 0 at the top of the page. A box at y = 40 with a
        // height of 230 therefore begins at -270 and ends at -40.
        var layout = new TextLayout(font)
        {
            Text = text, Color = color, Style = style, Size = size, Box = new Rect(x, -y - height, width, height),
            Wraps = wraps, HasTabularDigits = isTable, IsRich = true,
            Horizontal = alignment, Vertical = wraps ? VerticalAlignment.Top : VerticalAlignment.Middle,
        };
        painter.Paint(page, layout, outline);
        return layout.MeasuredSize.Y;
    }

    /// <summary>
    /// The area must lie within the page, as neither this loop nor Cover checks the borders.
    /// </summary>
    private void Fill(int left, int top, int width, int height, Color color)
    {
        for (var y = top; y < top + height; y++)
            for (var x = left; x < left + width; x++) page.Cover(x, y, color, 1);
    }

    /// <summary>
    /// Moves red, green and blue down by one byte and sets alpha to 255: 0x16233FFF becomes
    /// 0xFF16233F.
    /// </summary>
    private static SKColor ToSkia(Color color) => new((uint)(color.ToRgba() >> 8 | 0xFF000000));
}
