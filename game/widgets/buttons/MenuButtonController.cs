namespace FumbleStar;

/// <summary>The great button of a screen hops, wiggles or yawns now and then, while nobody presses it.</summary>
public sealed class MenuButtonController : Component
{
    private static readonly string[] timedAnimationTriggers = ["Hop", "Wiggle", "Yawn"];

    public Vector2 animateTimeMinMax = new(7, 18); // real seconds between two

    private float nextAnimateTime;

    protected override void OnEnable() => ChooseTime();

    private void ChooseTime() => nextAnimateTime = World.ShowChance.Range(animateTimeMinMax.X, animateTimeMinMax.Y);

    protected override void OnFrame()
    {
        nextAnimateTime -= Clock.RealDelta;
        if (nextAnimateTime > 0) return;
        ChooseTime();
        var (animator, joke) = (Object.MovesLike("button"), World.ShowChance.Pick(timedAnimationTriggers));
        if (GetComponent<Button>() is { IsUsable: true } && animator.Machine!.Triggers.Contains(joke)) animator.SetTrigger(joke); // some move in a way of their own
    }
}
