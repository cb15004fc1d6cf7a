namespace FumbleStar;

/// <summary>Disables a button for a while after each press, so that a double press counts once.</summary>
public sealed class ButtonCoolDown : Component
{
    public float coolDownDuration = 1; // seconds until the button works again

    private Button button = null!;

    protected override void OnWake()
    {
        button = GetComponent<Button>()!;
        button.Clicked.Add(OnClickButton);
    }

    public void OnClickButton()
    {
        if (Object.ActiveInHierarchy) StartRoutine(CoolDownButton(coolDownDuration));
    }

    private IEnumerator<Wait> CoolDownButton(float seconds)
    {
        button.Interactable = false;
        try
        {
            yield return Wait.Seconds(seconds);
        }
        finally
        {
            button.Interactable = true; // otherwise, a button that is hidden during the cool-down would stay disabled
        }
    }
}
