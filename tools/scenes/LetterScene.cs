namespace Tools;

/// <summary>The scene "letters": text in several fonts, styles and sizes.</summary>
public static class LetterScene
{
    private static readonly TextStyle Headline = new()
    {
        Outline = 0.1f, OutlineColor = Palette.Ink, UnderlayColor = Palette.Ink, UnderlayOffset = new Vector2(0, -0.05f),
    };

    public static void Build(Scene scene)
    {
        FlatCamera.Add("#4b3d8f");
        Write("TOUCHDOWN!", 0, 3.4f, 1.5f, FontStyle.Sport, Headline, "#ffc531");
        Write("Quick words & Jumpy foxes 0123456789", 0, 2, 0.5f, FontStyle.Text, TextStyle.Plain, "#f6f3e8");
        var y = 1.1f;
        foreach (var size in new[] { 0.35f, 0.25f, 0.18f, 0.14f, 0.11f, 0.09f })
        {
            Write("FUMBLE STAR 42 : 17", -4.5f, y, size, FontStyle.Sport, Headline, "#ffffff");
            Write("The ball is loose again.", 0, y, size, FontStyle.Text, TextStyle.Plain, "#f6f3e8");
            Write("Small words for small places", 5, y, size * 0.8f, FontStyle.Small, TextStyle.Plain, "#f6f3e8");
            y -= size * 2.2f;
        }
        var soft = new TextStyle { UnderlayColor = Palette.Ink, UnderlayOffset = new Vector2(0.08f, -0.1f), UnderlaySoftness = 0.15f };
        Write("SOFT SHADOW", -5, -3.6f, 0.6f, FontStyle.Sport, soft, "#3ecf6b");
        Write("SLANT", 0, -3.6f, 0.6f, FontStyle.Text, new TextStyle { Slant = 15, Weight = 0.03f }, "#ffffff");
        var turned = Write("TURNED", 5, -3.2f, 0.7f, FontStyle.Sport, Headline, "#ff9a2e");
        turned.Transform.Rotation = Angles.AroundZ(12);
    }

    private static TextRenderer Write(string text, float x, float y, float size, FontStyle letters, TextStyle style, string color) =>
        new SceneObject(text).At(x, y).AddComponent<TextRenderer>(renderer =>
        {
            renderer.Text = text;
            renderer.Size = size;
            renderer.FontStyle = letters;
            renderer.TextStyle = style;
            renderer.Color = Color.Html(color);
        });
}
