namespace FumbleStar;

public static class AnimatorExtensions
{
    /// <summary>
    /// Animates an object with a state machine of content/animations/interface, also while the game is paused:
    /// <c>panel.GetOrAddAnimator("popup").SetTrigger("Show")</c>. An object that has an <see cref="Animator"/> already keeps that one.
    /// </summary>
    public static Animator GetOrAddAnimator(this SceneObject part, string kind)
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
