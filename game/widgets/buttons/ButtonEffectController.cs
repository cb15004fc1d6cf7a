namespace FumbleStar;

/// <summary>Throws confetti from a large button when it is pressed, and then invokes its action.</summary>
public sealed class ButtonEffectController : Component
{
    private const int ChipHueDifference = 18; // degrees between the two colours of the confetti

    public bool useDelay = true;      // false to invoke the action at once
    public float effectSpeed = 0.12f; // real seconds from the press to the action
    public Color? baseColor;          // null for the colour of the menu's large buttons

    private Button button = null!;
    private Routine? actionRoutine;

    /// <summary>True from a click until its action is invoked.</summary>
    internal bool IsActing => actionRoutine is { Done: false };

    protected override void OnWake()
    {
        button = GetComponent<Button>()!;
        button.ClickHandler = OnButtonClick;
    }

    public void OnButtonClick()
    {
        if (IsActing) return;
        var color = baseColor ?? StyleController.CurrentStyle.PlayButtonCol;
        ConfettiBurst.ThrowChipsFrom((RectTransform)Transform, new Gradient(color, color.AdjustHSV(ChipHueDifference, 0, 0)));
        if (useDelay) actionRoutine = StartRoutine(Wait.RealSeconds(effectSpeed).Then(button.Clicked.Invoke));
        else button.Clicked.Invoke();
    }
}
