using System.Numerics;

namespace Engine;

/// <summary>Draws a text in its rectangle.</summary>
public sealed class Label : Graphic
{
    private readonly TextLayout layout = new(Resources.Font)
    {
        Horizontal = HorizontalAlignment.Center, Vertical = VerticalAlignment.Middle,
    };

    private Matrix4x4 lastToWorld;

    /// <summary>Creates a label that pointers pass through, as texts often overlap their neighbours.</summary>
    public Label() => CatchesPointers = false;

    public string Text { get => layout.Text; set => layout.Text = value; }
    public FontStyle FontStyle { get => layout.Style; set => layout.Style = value; }

    /// <summary>Weight, slant, outline and shadow of the letters.</summary>
    public TextStyle TextStyle { get; set; } = TextStyle.Plain;

    /// <summary>Height of the capital letters in units of the canvas.</summary>
    public float Size { get => layout.Size; set => layout.Size = value; }

    /// <inheritdoc cref="TextLayout.LineHeight"/>
    public float LineHeight { get => layout.LineHeight; set => layout.LineHeight = value; }

    /// <inheritdoc cref="TextLayout.SmallestSize"/>
    public float SmallestSize { get => layout.SmallestSize; set => layout.SmallestSize = value; }

    /// <inheritdoc cref="TextLayout.Wraps"/>
    public bool Wraps { get => layout.Wraps; set => layout.Wraps = value; }

    /// <inheritdoc cref="TextLayout.WordGap"/>
    public float WordGap { get => layout.WordGap; set => layout.WordGap = value; }

    /// <summary>
    /// True if the text may contain the tags of <see cref="RichTag"/>. Must be false for text that users have typed, as they may use angle
    /// brackets.
    /// </summary>
    public bool IsRich { get => layout.IsRich; set => layout.IsRich = value; }

    /// <inheritdoc cref="TextLayout.HasTabularDigits"/>
    public bool HasTabularDigits { get => layout.HasTabularDigits; set => layout.HasTabularDigits = value; }

    public HorizontalAlignment Horizontal { get => layout.Horizontal; set => layout.Horizontal = value; }
    public VerticalAlignment Vertical { get => layout.Vertical; set => layout.Vertical = value; }

    /// <summary>Width of the longest line and height of all lines, as they are drawn.</summary>
    public Vector2 MeasuredSize => GetLayout().MeasuredSize;

    /// <summary>Height of the capital letters as they are drawn. Smaller than <see cref="Size"/> if the text had to shrink.</summary>
    public float UsedSize => GetLayout().UsedSize;

    /// <inheritdoc cref="TextLayout.IsCut"/>
    public bool IsCut => GetLayout().IsCut;

    /// <summary>Returns the name of the link under a pointer, or null. Links can only be clicked if the label catches pointers.</summary>
    public string? LinkAt(Pointer pointer) => GetLayout().LinkAt(pointer.PositionOn(RectTransform));

    /// <summary>Returns where a character begins on its baseline, in the rectangle's own space.</summary>
    public Vector2 CaretAt(int character) => GetLayout().CaretAt(character);

    /// <summary>Returns the layout for the current size of the rectangle.</summary>
    private TextLayout GetLayout()
    {
        layout.Box = RectTransform.Rect;
        return layout;
    }

    /// <summary>Bounding box of the text in world space. It has a margin, as letters may extend beyond the rectangle.</summary>
    internal override Rect WorldReach
    {
        get
        {
            var beyond = Vector2.Max(Vector2.Zero, MeasuredSize - RectTransform.Size) + new Vector2(Size);
            return RectTransform.WorldBounds(beyond);
        }
    }

    private protected override void Draw(DrawList list, in DrawOrder order, in Matrix4x4 toWorld, Color tint)
    {
        var (text, font) = (GetLayout(), Resources.Font);
        var glyphs = text.Glyphs;
        if (glyphs.Length == 0) return;
        var isAtRest = toWorld == lastToWorld;
        lastToWorld = toWorld;
        var place = isAtRest ? AlignToPixels(toWorld, text.UsedSize, glyphs[0].Pen.Y) : toWorld;
        list.Text(order, font.Texture, font.DistanceRange, glyphs, TextStyle, place, tint);
    }

    /// <summary>
    /// Aligns the baseline and the tops of capital letters to whole pixels, if the text is small and upright. Not used for moving texts,
    /// which would jitter.
    /// </summary>
    private static Matrix4x4 AlignToPixels(Matrix4x4 toWorld, float size, float baseline)
    {
        var height = size * toWorld.M22;
        if (toWorld.M12 != 0 || toWorld.M21 != 0 || height is < 4 or > 30) return toWorld;
        var stretched = toWorld.M22 * MathF.Round(height) / height;
        toWorld.M42 = MathF.Round(toWorld.M42 + baseline * toWorld.M22) - baseline * stretched;
        toWorld.M22 = stretched;
        return toWorld;
    }
}
