namespace FumbleStar;

/// <summary>Keeps something, such as an emblem, just behind the end of a text, however long that is.</summary>
public sealed class AnchorToText : InterfaceComponent
{
    public Label target = null!; // lies in the same box
    public float buffer = 12;    // free room between them

    private string shown = "";

    protected override void OnLateFrame()
    {
        if (target.Text == shown || string.IsNullOrWhiteSpace(target.Text)) return;
        shown = target.Text;
        var text = target.RectTransform;
        var width = MathF.Min(target.MeasuredSize.X, text.Size.X);
        var end = target.Horizontal switch
        {
            HorizontalAlignment.Left => text.Rect.X + width,
            HorizontalAlignment.Center => text.Rect.Center.X + width / 2,
            _ => text.Rect.Right,
        };
        RectTransform.LocalPosition = RectTransform.LocalPosition with { X = text.LocalPosition.X + end + buffer + RectTransform.Size.X * RectTransform.Pivot.X };
    }
}
