namespace Engine;

public sealed partial class World
{
    private readonly CallbackList animators = new();

    /// <summary>Small changes over time.</summary>
    public Tweens Tweens { get; }

    /// <summary>Called when an animator is enabled.</summary>
    internal void Add(Animator animator) => animators.Add(animator);

    private void AnimateStep() => animators.Run(static c => c.CallSafely(static c => ((Animator)c).PhysicsStepAnimation()));

    /// <summary>
    /// Tweens run first, because animators add to the values that these set. Animators that were enabled by clip events run right
    /// afterwards, so that they are drawn in their first pose.
    /// </summary>
    private void AnimateFrame()
    {
        Tweens.Advance();
        var brought = animators.Run(Animate);
        animators.Run(Animate, brought);

        static void Animate(Component animator) => animator.CallSafely(static c => ((Animator)c).FrameAnimation());
    }
}
