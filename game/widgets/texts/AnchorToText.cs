namespace FumbleStar;

/// <summary>Keeps an element right behind the end of a text: <c>AnchorToText.Attach(pencil, name)</c> keeps their distance.</summary>
public sealed class AnchorToText : InterfaceComponent
{
    public Label target = null!;
    public float buffer; // distance between the end of the text and the element

    public static AnchorToText Attach(Graphic thing, Label text) => thing.Object.AddComponent<AnchorToText>(anchor =>
        (anchor.target, anchor.buffer) = (text, thing.Transform.LocalPosition.X - EndOf(text, (RectTransform)thing.Transform.Parent!)));

    protected override void OnLateFrame()
    {
        if (string.IsNullOrWhiteSpace(target.Text)) return;
        var x = EndOf(target, (RectTransform)Transform.Parent!) + buffer;
        if (x != Transform.LocalPosition.X) Transform.LocalPosition = Transform.LocalPosition with { X = x };
    }

    private static float EndOf(Label text, RectTransform seenFrom)
    {
        var (room, width) = (text.RectTransform.Rect, Math.Min(text.MeasuredSize.X, text.RectTransform.Size.X));
        var end = text.Horizontal switch
        {
            HorizontalAlignment.Left => room.X + width,
            HorizontalAlignment.Center => room.Center.X + width / 2,
            _ => room.Right,
        };
        return seenFrom.FromWorld(text.RectTransform.ToWorldPoint(new Vector3(end, 0, 0))).X;
    }
}
