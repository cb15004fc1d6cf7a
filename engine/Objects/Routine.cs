namespace Engine;

/// <summary>An operation for whose end a routine can wait, such as the loading of a scene.</summary>
public interface IOperation
{
    bool Done { get; }
}

/// <summary>The time or condition for which a routine waits. A wait of 0 seconds ends in the next frame, also during a pause.</summary>
public readonly struct Wait
{
    internal enum Until : byte { NextFrame, Time, RealTime, UnpausedTime, EndOfFrame, PhysicsStep, Condition, Operation }

    internal readonly Until Kind;
    internal readonly float Duration;
    internal readonly object? Subject;

    private Wait(Until kind, float duration = 0, object? subject = null)
    {
        Kind = kind;
        Duration = duration;
        Subject = subject;
    }

    public static Wait NextFrame => default;

    /// <summary>Waits for a number of seconds of game time.</summary>
    public static Wait Seconds(float seconds) => new(Until.Time, seconds);

    /// <summary>Waits for a number of seconds of real time, also during a pause.</summary>
    public static Wait RealSeconds(float seconds) => new(Until.RealTime, seconds);

    /// <summary>
    /// Waits for a number of seconds of real time, not counting pauses. For messages that a user must not miss by pausing.
    /// </summary>
    public static Wait UnpausedSeconds(float seconds) => new(Until.UnpausedTime, seconds);

    /// <summary>Waits until the frame has been drawn.</summary>
    public static Wait EndOfFrame => new(Until.EndOfFrame);

    /// <summary>Waits until the next physics step has moved the bodies.</summary>
    public static Wait PhysicsStep => new(Until.PhysicsStep);

    /// <summary>
    /// Like <see cref="Seconds"/>, but ends between two physics steps instead of two frames. For the timing of movements, which must not
    /// depend on the frame rate.
    /// </summary>
    public static Wait PhysicsSeconds(float seconds) => new(Until.PhysicsStep, seconds);

    /// <summary>Waits until the condition is true. It is checked once a frame.</summary>
    public static Wait For(Func<bool> condition) => new(Until.Condition, subject: condition);

    public static Wait For(IOperation operation) => new(Until.Operation, subject: operation);

    /// <summary>Returns a routine that waits and then calls the action: <c>StartRoutine(Wait.Seconds(1).Then(Jump))</c>.</summary>
    public IEnumerator<Wait> Then(Action action)
    {
        yield return this;
        action();
    }
}

/// <summary>A method that runs over several frames. Keep this object to stop the routine or to wait for its end.</summary>
public sealed class Routine : IOperation
{
    private readonly IEnumerator<Wait> body;
    private readonly Routines routines;
    private bool inBody;

    private long sinceFrame; // Clock.FrameCount when the current wait began
    private long sinceStep; // Clock.StepCount when the current wait began
    private long sinceEnd; // Clock.FrameEndCount when the current wait began
    private double until; // time in seconds at which the current wait ends

    internal Routine(IEnumerator<Wait> body, Component? owner, Routines routines)
    {
        this.body = body;
        this.routines = routines;
        Owner = owner;
    }

    public Component? Owner { get; }
    public bool Done { get; private set; }
    internal Wait.Until Waiting => body.Current.Kind;

    /// <summary>Ends the routine and runs its "finally" blocks.</summary>
    public void Stop()
    {
        if (Done) return;
        Done = true;
        if (!inBody) CleanUp();
    }

    /// <summary>Runs the routine up to its next wait.</summary>
    internal void Advance()
    {
        inBody = true;
        try
        {
            if (!body.MoveNext()) Done = true;
        }
        catch (Exception fault)
        {
            Done = true;
            World.LogException(fault, Owner);
        }
        finally
        {
            inBody = false;
        }
        if (Done) CleanUp();
        else BeginWait(routines.Clock);
    }

    private void BeginWait(Clock clock)
    {
        var wait = body.Current;
        sinceFrame = clock.FrameCount;
        sinceStep = clock.StepCount;
        sinceEnd = clock.FrameEndCount;
        until = wait.Duration + wait.Kind switch
        {
            Wait.Until.RealTime => clock.RealTime,
            Wait.Until.UnpausedTime => clock.UnpausedTime,
            Wait.Until.PhysicsStep => clock.StepTime,
            _ => clock.Time,
        };
    }

    internal bool IsReady(Clock clock)
    {
        var wait = body.Current;
        return wait.Kind switch
        {
            Wait.Until.PhysicsStep => clock.StepCount > sinceStep && clock.StepTime >= until - Clock.RoundingError,
            Wait.Until.EndOfFrame => clock.FrameEndCount > sinceEnd,
            _ when clock.FrameCount <= sinceFrame => false,
            Wait.Until.Time => clock.Time >= until,
            Wait.Until.RealTime => clock.RealTime >= until,
            Wait.Until.UnpausedTime => clock.UnpausedTime >= until,
            Wait.Until.Condition => Holds((Func<bool>)wait.Subject!),
            Wait.Until.Operation => ((IOperation)wait.Subject!).Done,
            _ => true,
        };
    }

    private bool Holds(Func<bool> condition)
    {
        try { return condition(); }
        catch (Exception fault)
        {
            World.LogException(fault, Owner);
            Stop();
            return false;
        }
    }

    /// <summary>Runs the "finally" blocks of a body that was stopped before its end.</summary>
    private void CleanUp()
    {
        try { body.Dispose(); }
        catch (Exception fault) { World.LogException(fault, Owner); }
    }
}
