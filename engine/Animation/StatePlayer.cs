namespace Engine;

/// <summary>Plays a <see cref="StateLayer"/>: keeps its current state, and blends from one state to the next.</summary>
internal sealed class StatePlayer : LayerPlayer
{
    private readonly StateLayer layer;
    private Playback current;
    private double sinceEntered;
    private bool isEndReported;

    // The state that fades out while the current one fades in. If the current state has interrupted another transition, or started from a
    // captured pose, fixedPose fades out instead.
    private Playback previous;
    private readonly Pose lastPose, fixedPose, previousPose;
    private bool fadesFromFixed;

    public StatePlayer(StateLayer layer, Animator animator) : base(animator)
    {
        this.layer = layer;
        current = new Playback(animator);
        previous = new Playback(animator);
        lastPose = new Pose(animator.Bindings);
        fixedPose = new Pose(animator.Bindings);
        previousPose = new Pose(animator.Bindings);
        Jump(layer.States.GetAt(0).Value, 0);
    }

    public Playback Current => current;
    private bool Blending => sinceEntered < current.State.Blend;

    /// <summary>True after <see cref="CapturePose"/>, until the animator applies a pose again.</summary>
    public bool HasCapturedPose { get; private set; }

    /// <summary>Reads the current pose from the scene, so that the next state fades in over it.</summary>
    public void CapturePose()
    {
        lastPose.ReadScene();
        HasCapturedPose = true;
    }

    public void Jump(string name, float at)
    {
        if (layer.States.TryGetValue(name, out var state)) Jump(state, at);
        else Animator.Machine!.ReportMissing("state", name);
    }

    private void Jump(MachineState state, float at)
    {
        Begin(state, at);
        sinceEntered = state.Blend;
    }

    public override void Advance(double seconds)
    {
        if (Blending && !fadesFromFixed) previous.Advance(seconds, queuesEvents: false);
        do
        {
            sinceEntered += seconds;
            seconds = current.Advance(seconds);
        }
        while (ReportEnd() && seconds > 0);
    }

    /// <summary>
    /// Reports once for each state that its clip has ended, or that a loop has finished its first pass. If the clip has ended, also fires
    /// the state's EndTrigger.
    /// </summary>
    /// <returns>True if a new state has started.</returns>
    private bool ReportEnd()
    {
        if (isEndReported || !current.HasRunThrough) return false;
        isEndReported = true;
        Animator.QueueStateEnded(current.State.Name);
        if (current.Ended && current.State.EndTrigger is { } then) Fire(then);
        return !isEndReported;
    }

    public override void Fire(string trigger)
    {
        foreach (var rule in layer.Rules)
        {
            if (rule.On != trigger || !Applies(rule) || rule.To is null && current.Ended) continue;
            if (rule.To is not null) Enter(layer.States[rule.To], rule.At);
            return;
        }
        if (layer.States.TryGetValue(trigger, out var state)) Enter(state, 0);
    }

    public override void ApplyConditions()
    {
        foreach (var rule in layer.Rules)
        {
            if (rule.On is not null || rule.To is null || !Applies(rule)) continue;
            Enter(layer.States[rule.To], rule.At);
            return;
        }
    }

    private bool Applies(StateRule rule) => (rule.From is null || rule.From.Contains(current.State.Name)) && Holds(rule.If);

    private void Enter(MachineState state, float at)
    {
        if (current.IsLooping(state)) return;
        if (!current.Ended) Animator.DropClipEvents(); // events of the interrupted state
        fadesFromFixed = Blending || HasCapturedPose;
        if (fadesFromFixed) fixedPose.CopyFrom(lastPose);
        else (previous, current) = (current, previous);
        if (HasCapturedPose) fixedPose.KeepTurnDirections();
        Begin(state, at);
    }

    private void Begin(MachineState state, float at)
    {
        sinceEntered = 0;
        isEndReported = false;
        current.Begin(state, at);
        Animator.QueueStateEntered(state.Name);
        current.Advance(0);
    }

    public override void BlendInto(Pose pose, float behind)
    {
        if (Blending && !fadesFromFixed)
        {
            previousPose.CopyFrom(pose);
            previous.BlendInto(previousPose, behind: behind);
        }
        current.BlendInto(pose, behind: behind);
        if (Blending) pose.BlendTowards(fadesFromFixed ? fixedPose : previousPose, (float)(1 - sinceEntered / current.State.Blend));
        lastPose.CopyFrom(pose);
        HasCapturedPose = false;
    }
}
