namespace FumbleStar;

public static class AnimatorExtensions
{
    /// <summary>
    /// Returns the object's <see cref="Animator"/>. If there is none, adds one with a state machine of content/animations/interface. The
    /// new animator also runs while the game is paused. Example: <c>panel.GetOrAddAnimator("popup").SetTrigger("Show")</c>
    /// </summary>
    public static Animator GetOrAddAnimator(this SceneObject part, string kind)
    {
        if (part.Transform is RectTransform) part.GetOrAddComponent<CanvasGroup>(); // lets the part fade with all its contents
        return part.GetComponent<Animator>() ?? part.AddComponent<Animator>(animator =>
            (animator.Machine, animator.Time) = (StateMachine.Load($"interface/{kind}"), AnimationTime.Real));
    }

    /// <summary>Sets a trigger if the state machine has it.</summary>
    internal static void TrySetTrigger(this Animator animator, string trigger)
    {
        if (animator.Machine!.Triggers.Contains(trigger)) animator.SetTrigger(trigger);
    }
}
