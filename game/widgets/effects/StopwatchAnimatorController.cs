namespace FumbleStar;

/// <summary>Animates the hand of a stopwatch. It makes a quarter turn at intervals, then quivers. As an alarm, it only quivers.</summary>
public sealed class StopwatchAnimatorController : InterfaceComponent
{
    private const float HandSpeed = 300; // degrees a second while the hand advances
    private static readonly Vector2 handPivot = new(48.5f / 96, 1 - 54.7f / 96); // pivot as a share of the watch's size

    public float advanceAngle = 90, advanceInterval = 1.4f; // degrees by which the hand advances; real seconds between two advances

    private RectTransform stopWatchHandContainer = null!;
    private Animator stopwatchHandAnimator = null!;
    private Routine? stopWatchAnimation;
    private float stopwatchHandAngle;

    public bool alarming { get; private set; }

    /// <summary>Makes a drawn stopwatch tick.</summary>
    public static StopwatchAnimatorController AddTo(Image watch)
    {
        watch.Sprite = Widgets.Sprite("stopwatch-face");
        return watch.Object.AddComponent<StopwatchAnimatorController>(ticking =>
        {
            ticking.stopWatchHandContainer = Widgets.Box(watch.Transform, "Hand");
            ticking.stopWatchHandContainer.Pivot = handPivot;
            ticking.stopWatchHandContainer.FillingParent();
            var hand = Widgets.Picture(ticking.stopWatchHandContainer, "stopwatch-hand");
            (hand.RectTransform.Pivot, hand.CatchesPointers) = (handPivot, false);
            ticking.stopwatchHandAnimator = hand.FillingParent().Object.GetOrAddAnimator("stopwatch-hand");
        });
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Restart();
    }

    public void StartTicking() => Restart(alarm: false);
    public void StartAlarm() => Restart(alarm: true);

    private void Restart(bool? alarm = null)
    {
        alarming = alarm ?? alarming;
        if (Object.ActiveInHierarchy) RestartRoutine(ref stopWatchAnimation, alarming ? Ring() : Tick());
    }

    private IEnumerator<Wait> Tick()
    {
        while (true)
        {
            yield return Wait.RealSeconds(advanceInterval);
            var (from, to) = (stopwatchHandAngle, stopwatchHandAngle + advanceAngle);
            yield return Wait.For(World.Tweens.Value(stopWatchHandContainer.Object, from, to, advanceAngle / HandSpeed, Turn).OnRealTime());
            Turn(to % 360);
            stopwatchHandAnimator.SetTrigger("WobbleHand");
        }
    }

    private IEnumerator<Wait> Ring()
    {
        Turn(0);
        while (true)
        {
            stopwatchHandAnimator.SetTrigger("WobbleHand");
            yield return Wait.RealSeconds(advanceInterval);
        }
    }

    private void Turn(float clockwise)
    {
        stopwatchHandAngle = clockwise;
        stopWatchHandContainer.LocalRotation = Angles.AroundZ(-clockwise);
    }
}
