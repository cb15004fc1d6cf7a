namespace Engine;

public sealed partial class World
{
    private readonly CallbackList animators = new();

    /// <summary>Starts changes over time, such as moving or fading an object.</summary>
    public Tweens Tweens { get; }

    /// <summary>Adds an enabled animator, so that it is updated in each physics step and frame.</summary>
    internal void Add(Animator animator) => animators.Add(animator);

    private void AnimateStep() => animators.Run(static c => c.CallSafely(static c => ((Animator)c).PhysicsStepAnimation()));

    /// <summary>
    /// Updates tweens, then animators, which add to the values that tweens set. Animators that were enabled by clip events run in the same
    /// frame, so that they are never drawn without a pose.
    /// </summary>
    private void AnimateFrame()
    {
        Tweens.Advance();
        var firstNew = animators.Run(Animate);
        animators.Run(Animate, firstNew);

        static void Animate(Component animator) => animator.CallSafely(static c => ((Animator)c).FrameAnimation());
    }
}
