namespace Engine;

public sealed partial class World
{
    private readonly CallbackList animators = new();

    /// <summary>Small changes over time.</summary>
    public Tweens Tweens { get; }

    /// <summary>Called when an animator is enabled.</summary>
    internal void Add(Animator animator) => animators.Add(animator);

    private void AnimateStep() => animators.Run(static c => c.Guarded(static c => ((Animator)c).PhysicsStepAnimation()));

    /// <summary>Tweens come first, because animators start from where the things have been put. What an event has brought is drawn in its first pose already.</summary>
    private void AnimateFrame()
    {
        Tweens.Advance();
        var brought = animators.Run(Animate);
        animators.Run(Animate, brought);

        static void Animate(Component animator) => animator.Guarded(static c => ((Animator)c).FrameAnimation());
    }
}
