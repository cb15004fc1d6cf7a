namespace FumbleStar;

/// <summary>Lifts a screen as far as the keyboard that a phone shows over it would hide the line that somebody writes into.</summary>
public sealed class AdjustTransformForOnScreenKeyboard : InterfaceComponent
{
    private const float Above = 24; // units between the keyboard and the line

    private float lifted; // units

    protected override void OnFrame()
    {
        var hidden = 0f;
        if (PlatformServices.OnScreenKeyboard.Height > 0 && World.Interface.Selected.OrNull() is { Transform: RectTransform line } && line.Object.GetComponent<InputField>() is not null)
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            line.GetWorldCorners(corners);
            hidden = (PlatformServices.OnScreenKeyboard.Top - corners[0].Y) / RectTransform.WorldScale.Y + lifted + Above;
        }
        if (MathF.Max(0, hidden) == lifted) return;
        RectTransform.AnchoredPosition += new Vector2(0, MathF.Max(0, hidden) - lifted);
        lifted = MathF.Max(0, hidden);
    }
}
