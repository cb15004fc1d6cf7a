namespace FumbleStar;

/// <summary>Moves a screen up while a phone's on-screen keyboard would cover the text field that has the focus.</summary>
public sealed class AdjustTransformForOnScreenKeyboard : InterfaceComponent
{
    private const float Margin = 24; // units between the keyboard and the text field

    private float lifted; // units

    protected override void OnFrame()
    {
        var hidden = 0f;
        if (PlatformServices.OnScreenKeyboard.Height > 0 && World.Interface.Selected.OrNull() is { Transform: RectTransform line } && line.Object.GetComponent<InputField>() is not null)
            hidden = MathF.Max(0, (PlatformServices.OnScreenKeyboard.Top - line.WorldBounds().Y) / RectTransform.WorldScale.Y + lifted + Margin);
        if (hidden == lifted) return;
        RectTransform.AnchoredPosition += new Vector2(0, hidden - lifted);
        lifted = hidden;
    }
}
