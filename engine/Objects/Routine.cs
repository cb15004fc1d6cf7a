namespace Engine;

/// <summary>Something that ends by itself and can be waited for.</summary>
public interface IOperation
{
    bool Done { get; }
}

/// <summary>What a routine waits for before it goes on. A wait of no time goes on in the next frame, also while time stands still.</summary>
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

    /// <summary>Seconds of game time.</summary>
    public static Wait Seconds(float seconds) => new(Until.Time, seconds);

    /// <summary>Seconds of real time.</summary>
    public static Wait RealSeconds(float seconds) => new(Until.RealTime, seconds);

    /// <summary>Seconds of real time without pauses, for what a user who pauses must not miss.</summary>
    public static Wait UnpausedSeconds(float seconds) => new(Until.UnpausedTime, seconds);

    /// <summary>After everything has been drawn.</summary>
    public static Wait EndOfFrame => new(Until.EndOfFrame);

    /// <summary>After the bodies have moved the next time.</summary>
    public static Wait PhysicsStep => new(Until.PhysicsStep);

    /// <summary>Until the condition holds; it is asked once a frame.</summary>
    public static Wait For(Func<bool> condition) => new(Until.Condition, subject: condition);

    public static Wait For(IOperation operation) => new(Until.Operation, subject: operation);

    /// <summary>A routine that waits once and then does one thing: <c>StartRoutine(Wait.Seconds(1).Then(Jump))</c>.</summary>
    public IEnumerator<Wait> Then(Action action)
    {
        yield return this;
        action();
    }
}

/// <summary>A running routine: hold on to it to stop it or to wait for its end.</summary>
public sealed class Routine : IOperation
{
    private readonly IEnumerator<Wait> body;
    private readonly Routines routines;
    private bool inBody;

    // When the present wait began, and when it ends at the earliest.
    private long sinceFrame;
    private long sinceStep;
    private long sinceEnd;
    private double until;

    internal Routine(IEnumerator<Wait> body, Component? owner, Routines routines)
    {
        this.body = body;
        this.routines = routines;
        Owner = owner;
    }

    public Component? Owner { get; }
    public bool Done { get; private set; }
    internal Wait.Until Waiting => body.Current.Kind;

    /// <summary>Ends the routine; its "finally" blocks run.</summary>
    public void Stop()
    {
        if (Done) return;
        Done = true;
        if (!inBody) CleanUp();
    }

    /// <summary>Runs on to the next wait.</summary>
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
            _ => clock.Time,
        };
    }

    internal bool IsReady(Clock clock)
    {
        var wait = body.Current;
        return wait.Kind switch
        {
            Wait.Until.PhysicsStep => clock.StepCount > sinceStep,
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

    /// <summary>Runs the "finally" blocks of a body that has not come to its end.</summary>
    private void CleanUp()
    {
        try { body.Dispose(); }
        catch (Exception fault) { World.LogException(fault, Owner); }
    }
}
