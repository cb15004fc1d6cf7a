namespace FumbleStar;

/// <summary>Moves a screen up while a phone's on-screen keyboard would cover the text field that has the focus.</summary>
public sealed class AdjustTransformForOnScreenKeyboard : InterfaceComponent
{
    private const float Margin = 24; // units between the keyboard and the line

    private float lifted; // units

    protected override void OnFrame()
    {
        var hidden = 0f;
        if (PlatformServices.OnScreenKeyboard.Height > 0 && World.Interface.Selected.OrNull() is { Transform: RectTransform line } && line.Object.GetComponent<InputField>() is not null)
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            line.GetWorldCorners(corners);
            hidden = (PlatformServices.OnScreenKeyboard.Top - corners[0].Y) / RectTransform.WorldScale.Y + lifted + Margin;
        }
        if (MathF.Max(0, hidden) == lifted) return;
        RectTransform.AnchoredPosition += new Vector2(0, MathF.Max(0, hidden) - lifted);
        lifted = MathF.Max(0, hidden);
    }
}
