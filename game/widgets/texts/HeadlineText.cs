namespace FumbleStar;

/// <summary>Large text for results and rewards: gold with dark and red outlines, rising to the right.</summary>
public sealed class HeadlineText : InterfaceComponent
{
    private const float Slant = 4; // degrees by which the text rises to the right
    private const float WordGap = 0.8f; // gap between words, relative to the usual one: so narrow that the outlines touch

    /// <summary>
    /// How far each rim reaches beyond the letters, as a share of the capital height, from the outermost to the innermost.
    /// </summary>
    private static readonly (float Reach, Color Color)[] Rims =
    [
        (0.33f, Palette.Ink), (0.285f, Color.Html("#a82a3f")), (0.27f, Color.Html("#ef4b4b")), (0.19f, Palette.Ink),
    ];

    private static readonly Color silverRim = Color.Html("#3f74c7");

    private readonly List<Label> layers = [];

    public static HeadlineText Create(Transform parent, string text, float size)
    {
        var box = Widgets.Box(parent, "Letters");
        box.LocalRotation = Angles.AroundZ(Slant);
        return box.Object.AddComponent<HeadlineText>(headline =>
        {
            headline.Build(size);
            headline.Text = text;
        });
    }

    public string Text
    {
        set
        {
            foreach (var layer in layers) layer.Text = value;
            RectTransform.SetSize(layers[^1].MeasuredSize + new Vector2(layers[^1].Size));
        }
    }

    /// <summary>Returns the scale at which the text fits into a width, 1 at most.</summary>
    public float ScaleFor(float room) => MathF.Min(1, room / RectTransform.Size.X);

    /// <summary>Changes the colours to silver on a blue rim, for defeats.</summary>
    public void TurnSilver()
    {
        ReadOnlySpan<string> colors = ["#c3d0e2", "#f5f9ff", "#8a9cbd"];
        for (var i = 0; i < colors.Length; i++) layers[^(i + 1)].Color = Color.Html(colors[i]);
        foreach (var layer in layers)
            if (layer.Color == Rims[1].Color || layer.Color == Rims[2].Color) layer.Color = silverRim;
    }

    private void Build(float size)
    {
        foreach (var (reach, color) in Rims) Add(color, reach - Font.RimReach, new Vector2(0, -0.04f * size), FontStyle.Rim);
        // A shadow below the gold, and a highlight above it.
        Add(Color.Html("#e6912a"), 0, new Vector2(0, -0.035f * size));
        Add(Color.Html("#ffe692"), 0, new Vector2(0, 0.02f * size));
        Add(Palette.Gold, 0, Vector2.Zero);

        void Add(Color color, float weight, Vector2 offset, FontStyle style = FontStyle.Sport)
        {
            var label = Widgets.Caption(Transform, "", size).FillingParent();
            (label.Color, label.Horizontal, label.WordGap) = (color, HorizontalAlignment.Center, WordGap);
            (label.FontStyle, label.TextStyle) = (style, new TextStyle { Weight = weight });
            label.RectTransform.AnchoredPosition = offset;
            layers.Add(label);
        }
    }
}
