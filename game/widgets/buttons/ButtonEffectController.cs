namespace FumbleStar;

/// <summary>Effect of a large button: chips in its colour fly and it springs back. Only then is its action invoked.</summary>
public sealed class ButtonEffectController : Component
{
    private const int OtherHue = 18; // hue difference between the chips, in degrees

    public bool useDelay = true;
    public float effectSpeed = 0.12f; // real seconds from the press to the action
    public Color? baseColor;          // null for the colour of the menu's large buttons

    private Button button = null!;
    private Routine? punch;

    protected override void OnWake()
    {
        button = GetComponent<Button>()!;
        button.Answer = OnButtonClick;
    }

    public void OnButtonClick()
    {
        if (punch is { Done: false }) return;
        var color = baseColor ?? StyleController.CurrentStyle.PlayButtonCol;
        ConfettiBurst.ChipsOf((RectTransform)Transform, new Gradient(color, color.AdjustHSV(OtherHue, 0, 0)));
        if (useDelay) punch = StartRoutine(Wait.RealSeconds(effectSpeed).Then(button.Clicked.Invoke));
        else button.Clicked.Invoke();
    }
}
