namespace FumbleStar;

/// <summary>
/// Lets a button grow while the pointer or the focus is on it, and pop when it is pressed. Cards use the triggers that their own state
/// machine has.
/// </summary>
internal sealed class AnimationLook(Control button) : Look
{
    private bool isGrown;

    protected override void Show(bool atOnce)
    {
        if (State == ControlState.Pressed) TryPlay("Pop");
        if (Reached != isGrown) TryPlay(Reached ? "Grow" : button.GetComponent<MenuButtonController>()?.normalAnimation ?? "Normal");
        isGrown = Reached;
    }

    private void TryPlay(string trigger) => button.Object.GetOrAddAnimator("button").TrySetTrigger(trigger);
}
