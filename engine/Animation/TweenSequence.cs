namespace Engine;

/// <summary>Runs tweens, pauses and calls in sequence. They keep their order even if several fall into one long frame.</summary>
public sealed class TweenSequence : Tween
{
    private readonly List<(double Start, Tween Step)> steps = [];
    private double lastStart;
    private double length;

    internal TweenSequence(EngineObject owner, Clock clock) : base(owner, clock) { }

    internal override double Length => length;

    /// <summary>Adds a step that starts when all steps before it have ended.</summary>
    public TweenSequence Append(Tween step)
    {
        lastStart = length;
        return Join(step);
    }

    /// <summary>
    /// Adds a step that runs at the same time as the step before it. If that was a pause, the new step starts after the pause.
    /// </summary>
    public TweenSequence Join(Tween step)
    {
        step.InSequence = true;
        steps.Add((lastStart, step));
        length = Math.Max(length, lastStart + step.Length);
        return this;
    }

    public TweenSequence Pause(double seconds)
    {
        length += seconds;
        lastStart = length;
        return this;
    }

    /// <summary>Calls an action when all steps before it have ended.</summary>
    public TweenSequence Call(Action call) => Append(new TweenSequence(Owner, Clock).Then(call));

    public override void Cancel()
    {
        base.Cancel();
        foreach (var (_, step) in steps) step.Cancel();
    }

    private protected override void Apply(double time)
    {
        for (var i = 0; i < steps.Count && !Done; i++)
            if (time >= steps[i].Start - 1e-6) steps[i].Step.ApplyAt(Math.Max(0, time - steps[i].Start));
    }
}
