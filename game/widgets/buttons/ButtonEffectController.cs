namespace FumbleStar;

/// <summary>A great button answers whoever presses it: chips of its colour fly, it gives way and comes back, and only then does what it is for.</summary>
public sealed class ButtonEffectController : Component
{
    private const int OtherHue = 18; // degrees between the colours of its chips

    public bool useDelay = true;
    public float effectSpeed = 0.12f; // real seconds until it has come back
    public Color? baseColor;          // else that of the menu's great buttons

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
