namespace FumbleStar;

public static partial class Widgets
{
    /// <summary>
    /// Animates an object with a state machine of content/animations/interface, also while the game is paused:
    /// <c>panel.MovesLike("popup").SetTrigger("Show")</c>. An object that has an <see cref="Animator"/> already keeps that one.
    /// </summary>
    public static Animator MovesLike(this SceneObject part, string kind)
    {
        if (part.Transform is RectTransform) part.GetOrAddComponent<CanvasGroup>(); // so that it fades with all its contents
        return part.GetComponent<Animator>() ?? part.AddComponent<Animator>(animator => (animator.Machine, animator.Time) = (StateMachine.Load($"interface/{kind}"), AnimationTime.Real));
    }

    /// <summary>Sets a trigger if the state machine has it.</summary>
    internal static void TrySetTrigger(this Animator animator, string trigger)
    {
        if (animator.Machine!.Triggers.Contains(trigger)) animator.SetTrigger(trigger);
    }
}

/// <summary>
/// Lets a button grow while the pointer or the focus is on it, and pop when it is pressed. Cards use the triggers that their own state
/// machine has.
/// </summary>
internal sealed class ButtonMoves(Control button) : Look
{
    private bool isGrown;

    protected override void Show(bool atOnce)
    {
        if (State == ControlState.Pressed) TryPlay("Pop");
        if (Reached != isGrown) TryPlay(Reached ? "Grow" : button.GetComponent<MenuButtonController>()?.normalAnimation ?? "Normal");
        isGrown = Reached;
    }

    private void TryPlay(string trigger) => button.Object.MovesLike("button").TrySetTrigger(trigger);
}
