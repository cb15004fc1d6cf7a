namespace Engine;

/// <summary>
/// A change that runs by itself once it has been made: keep it to cancel it or to wait for its end.
/// It ends early when its owner is switched off or destroyed; an endless one just sleeps while its owner is off. See <see cref="Tweens"/>.
/// </summary>
public abstract class Tween : IOperation
{
    private double startTime;
    private bool onRealTime;
    private Action? onEnded;

    private protected Tween(EngineObject owner, Clock clock)
    {
        (Owner, Clock) = (owner, clock);
        startTime = clock.Time;
    }

    private protected EngineObject Owner { get; }
    private protected Clock Clock { get; }

    public bool Done { get; private set; }

    /// <summary>Seconds from the start to the end, delays and repetitions included.</summary>
    internal abstract double Length { get; }

    /// <summary>Whether a sequence runs it.</summary>
    internal bool InSequence { get; set; }

    internal SceneObject OwnerObject => Owner as SceneObject ?? ((Component)Owner).Object;

    /// <summary>Stops at the present value. Actions that were added with Then are not called.</summary>
    public virtual void Cancel() => Done = true;

    private bool IsSuspended => Length == double.PositiveInfinity && !OwnerObject.ActiveInHierarchy;

    internal void CancelIfOrphan()
    {
        if (Owner.Destroyed || !OwnerObject.ActiveInHierarchy && !IsSuspended) Cancel();
    }

    internal void UseRealTime()
    {
        onRealTime = true;
        startTime = Clock.RealTime;
    }

    internal void CallAtEnd(Action call) => onEnded += call;

    internal void Advance() => ApplyAt((onRealTime ? Clock.RealTime : Clock.Time) - startTime);

    /// <summary>Applies the state of a moment, in seconds since the start.</summary>
    internal void ApplyAt(double time)
    {
        CancelIfOrphan();
        if (Done || IsSuspended) return;
        try
        {
            Apply(time);
            // Frames add up to whole times with a rounding error, which must not cost another frame.
            if (Done || time < Length - 1e-6) return;
            Done = true;
            onEnded?.Invoke();
        }
        catch (Exception fault)
        {
            Done = true;
            World.LogException(fault, Owner as Component, OwnerObject.Path);
        }
    }

    private protected abstract void Apply(double time);
}

/// <summary>Options of every kind of tween, to be chained: <c>tweens.Move(…).Ease(Curve.Out).OnRealTime()</c>.</summary>
public static class TweenOptions
{
    /// <summary>Runs on real time, also while the game stands still.</summary>
    public static T OnRealTime<T>(this T tween) where T : Tween
    {
        tween.UseRealTime();
        return tween;
    }

    /// <summary>Called when it has come to its end, not when it is cancelled.</summary>
    public static T Then<T>(this T tween, Action call) where T : Tween
    {
        tween.CallAtEnd(call);
        return tween;
    }
}

/// <summary>Changes one value from what it is at the start to another.</summary>
public sealed class ValueTween : Tween
{
    private readonly double seconds;
    private readonly Func<Action<float>> start;
    private Action<float>? apply;
    private Curve ease = Curve.Linear;
    private double delay;
    private double passes = 1;
    private bool thereAndBack;

    /// <param name="start">Called when the change begins, after any delay. Returns the setter for a progress from 0 to 1.</param>
    internal ValueTween(EngineObject owner, Clock clock, double seconds, Func<Action<float>> start) : base(owner, clock)
    {
        this.seconds = seconds;
        this.start = start;
    }

    internal override double Length => delay + seconds * passes;

    public ValueTween Ease(Curve curve)
    {
        ease = curve;
        return this;
    }

    /// <summary>Waits so many seconds before it begins.</summary>
    public ValueTween After(double delay)
    {
        this.delay = delay;
        return this;
    }

    /// <summary>Runs so many times, or until it is cancelled; every second time backwards if it goes there and back.</summary>
    public ValueTween Repeat(double times = double.PositiveInfinity, bool thereAndBack = false)
    {
        passes = times;
        this.thereAndBack = thereAndBack;
        return this;
    }

    private protected override void Apply(double time)
    {
        time -= delay;
        if (time < 0) return;
        apply ??= start();
        apply(ease.Evaluate((float)ShareOfPass(seconds > 0 ? Math.Min(time / seconds, passes) : passes)));
    }

    private double ShareOfPass(double done)
    {
        var pass = Math.Floor(done);
        if (done == passes) pass--; // the end of the last pass, not the beginning of one more
        var share = done - pass;
        return thereAndBack && pass % 2 == 1 ? 1 - share : share;
    }
}
