namespace FumbleStar;

/// <summary>A light that is on or off, such as one in a row that shows progress.</summary>
public sealed class ScoreBarSectionController : Component
{
    public bool state;
    public Sprite? offSprite, onSprite; // null to change only the colour
    public Color offColor = Color.White, onColor = Color.White;

    protected override void OnWake() => SetState(state);

    public void SetState(bool newState)
    {
        state = newState;
        var image = GetComponent<Image>()!;
        if (offSprite is not null && onSprite is not null) image.Sprite = state ? onSprite : offSprite;
        image.Color = state ? onColor : offColor;
    }
}
