namespace FumbleStar;

/// <summary>Disables a button for a while after each press, so that a double press counts once.</summary>
public sealed class ButtonCoolDown : Component
{
    public float coolDownDuration = 1; // seconds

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
            button.Interactable = true; // also runs if the object is disabled during the cool-down
        }
    }
}
