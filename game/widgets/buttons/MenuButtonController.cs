namespace FumbleStar;

/// <summary>
/// Brings a button to life. One that asks to be pressed pulses, wobbles or spins as long as it does so, and stands still only for whoever points
/// there; the great button of a screen hops, wiggles or yawns now and then.
/// </summary>
public sealed class MenuButtonController : Component
{
    /// <summary>Movements of the kind "button" that go on.</summary>
    public enum ButtonAnimationFX { None = 0, Pulse = 1, Wobble = 2, Spin = 3 }

    private static readonly string[] timedAnimationTriggers = ["Hop", "Wiggle", "Yawn"];

    public bool animateOnTimer;
    public Vector2 animateTimeMinMax = new(7, 18); // real seconds between two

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

    /// <summary>What it does while nobody points there.</summary>
    internal string normalAnimation => AnimationFX == ButtonAnimationFX.None ? "Normal" : $"{AnimationFX}";

    protected override void OnEnable()
    {
        ChooseTime();
        if (AnimationFX != ButtonAnimationFX.None) Play(normalAnimation);
    }

    private void ChooseTime() => nextAnimateTime = World.ShowChance.Range(animateTimeMinMax);

    protected override void OnFrame()
    {
        if (!animateOnTimer || (nextAnimateTime -= Clock.RealDelta) > 0) return;
        ChooseTime();
        if (GetComponent<Button>() is { IsUsable: true }) Play(World.ShowChance.Pick(timedAnimationTriggers));
    }

    private void Play(string trigger) => Object.MovesLike("button").TrySetTrigger(trigger); // some move in a way of their own
}
