namespace Engine;

/// <summary>All running routines, in one list for each moment of the frame at which routines can continue.</summary>
public sealed class Routines
{
    internal enum ResumePoint { Frame, PhysicsStep, EndOfFrame }

    private readonly List<Routine>[] waiting = [[], [], []];

    internal Routines(Clock clock) => Clock = clock;

    internal Clock Clock { get; }

    /// <summary>
    /// Starts a routine. It stops when its owner is destroyed, the owner's object becomes inactive, or the world is disposed.
    /// </summary>
    public Routine Start(IEnumerator<Wait> body, Component? owner = null)
    {
        var routine = new Routine(body, owner, this);
        if (IsOrphan(routine))
        {
            EngineLog.Warning($"{owner}: a routine was started on an inactive object, so it does not run.");
            routine.Stop();
            return routine;
        }
        routine.Advance();
        if (!routine.Done && IsOrphan(routine)) routine.Stop();
        if (!routine.Done) waiting[(int)ResumePointOf(routine)].Add(routine);
        return routine;
    }

    public void StopAllOf(Component owner)
    {
        foreach (var list in waiting)
            for (var i = 0; i < list.Count; i++)
                if (ReferenceEquals(list[i].Owner, owner)) list[i].Stop();
    }

    /// <summary>Stops the routines of destroyed components and inactive objects.</summary>
    internal void StopOrphans()
    {
        foreach (var list in waiting)
            for (var i = 0; i < list.Count; i++)
                if (IsOrphan(list[i])) list[i].Stop();
    }

    private static bool IsOrphan(Routine routine) =>
        routine.Owner is { } owner && (owner.Destroyed || !owner.Object.ActiveInHierarchy);

    internal void StopAll()
    {
        foreach (var list in waiting)
        {
            for (var i = 0; i < list.Count; i++) list[i].Stop();
            list.Clear();
        }
    }

    /// <summary>
    /// Continues the routines that wait for this moment of the frame, if their wait is over, in the order in which they were added.
    /// </summary>
    internal void Resume(ResumePoint resumePoint)
    {
        var list = waiting[(int)resumePoint];
        var count = list.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var routine = list[i];
            if (!routine.Done && IsOrphan(routine)) routine.Stop();
            if (!routine.Done && routine.IsReady(Clock)) routine.Advance();
            if (routine.Done) continue;
            var next = ResumePointOf(routine);
            if (next == resumePoint) list[kept++] = routine;
            else waiting[(int)next].Add(routine);
        }
        list.RemoveRange(kept, count - kept);
    }

    private static ResumePoint ResumePointOf(Routine routine) => routine.Waiting switch
    {
        Wait.Until.PhysicsStep => ResumePoint.PhysicsStep,
        Wait.Until.EndOfFrame => ResumePoint.EndOfFrame,
        _ => ResumePoint.Frame,
    };
}
