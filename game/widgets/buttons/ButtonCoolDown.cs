namespace FumbleStar;

/// <summary>Disables a button for a while after each press, so that a double press counts once.</summary>
public sealed class ButtonCoolDown : Component
{
    public float coolDownDuration = 1; // seconds until the button works again

    protected override void OnWake() => GetComponent<Button>()!.Clicked.Add(OnClickButton);

    public void OnClickButton()
    {
        if (Object.ActiveInHierarchy) StartRoutine(CoolDownButton(coolDownDuration));
    }

    /// <summary>Doesn't change the button's own <see cref="Control.Interactable"/>, as its screen may disable it meanwhile.</summary>
    private IEnumerator<Wait> CoolDownButton(float seconds)
    {
        var access = Object.GetOrAddComponent<CanvasGroup>();
        access.Interactable = false;
        try
        {
            yield return Wait.Seconds(seconds);
        }
        finally
        {
            access.Interactable = true; // otherwise, a button that is hidden during the cool-down would stay disabled
        }
    }
}
