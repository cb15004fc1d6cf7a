namespace Engine;

/// <summary>
/// A change over time, created by <see cref="Tweens"/>. Keep this object to cancel the tween or to wait for its end. A tween is cancelled
/// when its owner is destroyed or becomes inactive. An endless tween is only suspended while its owner is inactive.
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

    /// <summary>Seconds from start to end, including delay and repetitions; infinite for an endless tween.</summary>
    internal abstract double Length { get; }

    /// <summary>True if the tween is a step of a sequence, and the sequence advances it.</summary>
    internal bool InSequence { get; set; }

    internal SceneObject OwnerObject => Owner as SceneObject ?? ((Component)Owner).Object;

    /// <summary>Stops at the current value. Actions that were added with Then are not called.</summary>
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

    /// <summary>
    /// Updates the animated value to a time, in seconds since the start. At the end, calls the actions that were added with Then.
    /// </summary>
    internal void ApplyAt(double time)
    {
        CancelIfOrphan();
        if (Done || IsSuspended) return;
        try
        {
            Apply(time);
            // Without this tolerance, rounding errors could delay the end by a frame.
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
    /// <summary>Makes the tween run in real time, so that it continues while the game is paused.</summary>
    public static T OnRealTime<T>(this T tween) where T : Tween
    {
        tween.UseRealTime();
        return tween;
    }

    /// <summary>Adds an action that is called at the end, but not if the tween is cancelled.</summary>
    public static T Then<T>(this T tween, Action call) where T : Tween
    {
        tween.CallAtEnd(call);
        return tween;
    }
}

/// <summary>Changes a value gradually, from its value at the start to a target value.</summary>
public sealed class ValueTween : Tween
{
    private readonly double seconds;
    private readonly Func<Action<float>> start;
    private Action<float>? apply;
    private Curve ease = Curve.Linear;
    private double delay;
    private double passes = 1;
    private bool thereAndBack;

    /// <param name="start">
    /// Called after the delay. Reads the initial value, and returns a method that sets the value for a progress from 0 to 1.
    /// </param>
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

    /// <summary>Delays the start by a number of seconds.</summary>
    public ValueTween After(double delay)
    {
        this.delay = delay;
        return this;
    }

    /// <summary>
    /// Repeats the change, by default until it is cancelled. With <paramref name="thereAndBack"/>, every second pass runs backwards.
    /// </summary>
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
        if (done == passes) pass--; // at its end, the tween is still in the last pass, not in a further one
        var share = done - pass;
        return thereAndBack && pass % 2 == 1 ? 1 - share : share;
    }
}
