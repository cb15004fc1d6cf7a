namespace FumbleStar;

/// <summary>Turns boxes of a screen's layout into text fields: input lines, and sheets of paper with several lines.</summary>
internal static class DrawnTextFields
{
    public static InputField Line(RectTransform box)
    {
        var ground = box.Object.GetComponentsInChildren<Image>().First(static image => image.Sprite?.Name.StartsWith("field-") == true);
        var example = box.Object.GetComponentsInChildren<Label>()[^1];
        var field = Widgets.Field(box);
        field.Anchored(ground.RectTransform.AnchorMin, ground.RectTransform.AnchorMax);
        (field.RectTransform.OffsetMin, field.RectTransform.OffsetMax) = (ground.RectTransform.OffsetMin, ground.RectTransform.OffsetMax);
        foreach (var letters in (ReadOnlySpan<Label>)[field.Label, field.Hint!])
            (letters.Size, letters.FontStyle) = (example.Size, example.FontStyle);
        field.Text = example.Text;
        for (var part = ground.Transform; part != field.Transform;)
        {
            var next = box.Child(part.SiblingIndex + 1);
            part.Object.Destroy();
            part = next;
        }
        return field;
    }

    public static InputField Sheet(RectTransform box, string hint, int limit)
    {
        var example = box.Object.GetComponentInChildren<Label>()!;
        var margin = new Padding(example.RectTransform.AnchoredX, 0, 0, 0);
        var window = new SceneObject("Window", box).AddComponent<RectMask>().FillingParent(margin);
        var (text, words) = (Line(), Line());
        (words.Text, words.Color) = (hint, example.Color.WithAlpha(0.5f));
        example.Object.Destroy();
        var ground = box.Object.GetComponentInChildren<Image>()!;
        ground.CatchesPointers = true;
        var ring = DrawnButtons.Ring(box, ground.RectTransform);
        var caretColor = Color.Html("#3f74c7");
        return box.Object.AddComponent<InputField>(field =>
        {
            (field.Label, field.Hint, field.Content, field.Limit) = (text, words, TextContent.Lines, limit);
            (field.CaretColor, field.SelectionColor) = (caretColor, caretColor.WithAlpha(0.35f));
            field.Looks.Add(Widgets.RingLook(ring.Object));
            Widgets.AddTypingSound(field);
        });

        Label Line() => new SceneObject("Text", window.Transform).AddComponent<Label>(line =>
        {
            (line.Size, line.LineHeight, line.FontStyle, line.Color) = (example.Size, example.LineHeight, example.FontStyle, example.Color);
            (line.Horizontal, line.Vertical, line.Wraps) = (HorizontalAlignment.Left, VerticalAlignment.Top, true);
        }).FillingParent();
    }
}
