namespace Engine;

/// <summary>A text in the world that is sorted among the sprites, such as the value on a balloon.</summary>
public sealed class TextRenderer : Renderer, ITinted
{
    private readonly TextLayout layout = new(Resources.Font)
    {
        Size = 1, Horizontal = HorizontalAlignment.Center, Vertical = VerticalAlignment.Middle,
    };

    public string Text { get => layout.Text; set => layout.Text = value; }

    /// <summary>The height of the capitals in world units.</summary>
    public float Size { get => layout.Size; set => layout.Size = value; }

    public FontStyle FontStyle { get => layout.Style; set => layout.Style = value; }

    /// <summary>Weight, slant, outline and shadow of the letters.</summary>
    public TextStyle TextStyle { get; set; } = TextStyle.Plain;

    public Color Color { get; set; } = Color.White;

    /// <summary>The part of the text that is at the object's position: its left end, its middle or its right end.</summary>
    public HorizontalAlignment Horizontal { get => layout.Horizontal; set => layout.Horizontal = value; }
    public VerticalAlignment Vertical { get => layout.Vertical; set => layout.Vertical = value; }

    public override void Draw(DrawList list, Camera camera)
    {
        if (Color.A > 0)
            list.Text(DrawOrder, Resources.Font.Texture, Resources.Font.DistanceRange, layout.Glyphs, TextStyle, Transform.ToWorld, Color);
    }
}
