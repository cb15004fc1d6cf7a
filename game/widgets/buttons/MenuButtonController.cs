namespace FumbleStar;

/// <summary>
/// Animates a button to draw attention to it. <see cref="AnimationFX"/> repeats one animation until the pointer or the focus is on the
/// button. <see cref="animateOnTimer"/> plays random animations at random intervals.
/// </summary>
public sealed class MenuButtonController : Component
{
    /// <summary>Looping animations of the state machine "button".</summary>
    public enum ButtonAnimationFX { None = 0, Pulse = 1, Wobble = 2, Spin = 3 }

    private static readonly string[] timedAnimationTriggers = ["Hop", "Wiggle", "Yawn"];

    public bool animateOnTimer;
    public Vector2 animateTimeMinMax = new(7, 18); // shortest and longest time between two animations, in real seconds

    private float nextAnimateTime;

    public ButtonAnimationFX AnimationFX
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (Object.ActiveInHierarchy) Play(normalAnimation);
        }
    }

    /// <summary>Trigger of the animation that plays while neither pointer nor focus is on the button.</summary>
    internal string normalAnimation => AnimationFX == ButtonAnimationFX.None ? "Normal" : $"{AnimationFX}";

    protected override void OnEnable()
    {
        ChooseNextTime();
        if (AnimationFX != ButtonAnimationFX.None) Play(normalAnimation);
    }

    private void ChooseNextTime() => nextAnimateTime = World.CosmeticRandom.Range(animateTimeMinMax);

    protected override void OnFrame()
    {
        if (!animateOnTimer || (nextAnimateTime -= Clock.RealDelta) > 0) return;
        ChooseNextTime();
        if (GetComponent<Button>() is { IsUsable: true }) Play(World.CosmeticRandom.Pick(timedAnimationTriggers));
    }

    /// <summary>Starts an animation, unless the button has no such trigger.</summary>
    private void Play(string trigger) => Object.GetOrAddAnimator("button").TrySetTrigger(trigger);
}
