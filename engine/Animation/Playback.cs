namespace Engine;

/// <summary>Plays the clip of a state: keeps its position and speed, and queues its events.</summary>
internal sealed class Playback(Animator animator)
{
    /// <summary>Seconds to blend between a state's clip and its speed variant, such as from walking to running.</summary>
    private const float VariantBlend = 0.15f;

    private BoundClip? clip;
    private BoundClip? variant;
    private float variantShare;
    private double position;
    private double variantPosition;
    private float rate;
    private int passes;
    private bool startEventsPending;

    public MachineState State { get; private set; } = new("");

    /// <summary>True if the clip has ended, or the state has no clip. A loop never ends.</summary>
    public bool Ended { get; private set; }

    public bool HasRunThrough => Ended || passes > 0;

    /// <summary>Number of passes through the clip since the state started. A clip that doesn't loop ends at 1.</summary>
    public float NormalisedTime => clip is null ? 1 : passes + (float)position / clip.Clip.Length;

    /// <summary>True if the state is already playing and its clip is a loop. Starting the state again must not restart that clip.</summary>
    public bool IsLooping(MachineState state) =>
        ReferenceEquals(state, State) && clip is { Clip.Loops: true } && ClipOf(state) == clip.Clip;

    /// <param name="at">Start position in the clip: 0 for its beginning, 1 for its end.</param>
    public void Begin(MachineState state, float at)
    {
        State = state;
        clip = ClipOf(state) is { } chosen ? animator.Bindings.Bind(chosen) : null;
        variant = clip is not null && state.SpeedVariant is { } other ? animator.Bindings.Bind(other.Clip) : null;
        variantShare = IsVariantWanted ? 1 : 0;
        passes = clip is { Clip.Loops: true } ? (int)at : 0;
        position = clip is null ? 0 : Math.Clamp(at - passes, 0, 1) * clip.Clip.Length;
        variantPosition = 0;
        rate = 0;
        startEventsPending = true;
        Ended = clip is null;
    }

    private AnimationClip? ClipOf(MachineState state) => animator.OverrideOf(state.Name)
        ?? (state.BackClip is not null && animator.GetBool(StateMachine.IsOnBack) ? state.BackClip : state.Clip);

    private bool IsVariantWanted =>
        State.SpeedVariant is { } other && animator.GetFloat(StateMachine.RunVelocity) < other.Limit == other.Slower;

    /// <summary>Advances the clip, and queues the events that it passes.</summary>
    /// <returns>The seconds that are left over after the end of the clip; 0 if it is still playing.</returns>
    public double Advance(double seconds, bool queuesEvents = true)
    {
        if (clip is null) return seconds;
        rate = RateOf(clip.Clip);
        if (variant is not null) AdvanceVariant(variant.Clip, (float)seconds);
        if (State.SpeedParameter is { } speed) rate *= animator.Parameter(speed);

        var left = seconds * rate; // seconds of the clip that are still to be played
        while (true)
        {
            var length = clip.Clip.Length;
            var next = Math.Min(position + left, length);
            if (queuesEvents) QueueEvents(clip.Clip.Events, next);
            left -= next - position;
            position = next;
            if (position < length) return 0;
            if (clip.Clip.LoopFrom is not { } loopFrom)
            {
                Ended = true;
                return rate > 0 ? left / rate : 0;
            }
            if (left <= 0) return 0; // a loop that has just reached its end starts again in the next frame
            passes++;
            position = loopFrom;
            startEventsPending = true;
        }
    }

    private void QueueEvents(IReadOnlyList<ClipEvent> events, double until)
    {
        for (var i = 0; i < events.Count; i++)
            if (events[i].Time <= until && (events[i].Time > position || startEventsPending && events[i].Time == (float)position))
                animator.QueueClipEvent(events[i].Name);
        startEventsPending = false;
    }

    /// <summary>
    /// Returns the playback speed at which the feet don't slide over the ground, within the state's SpeedLimits. Returns 1 if the state has
    /// no limits, or the clip no speed.
    /// </summary>
    private float RateOf(AnimationClip played)
    {
        if (State.SpeedLimits is not var (slowest, fastest) || played.Speed == 0) return 1;
        // The lower limit avoids a division by 0 for a figure whose scale starts at 0.
        var size = Math.Max(1e-6f, Math.Abs(animator.Transform.WorldScale.Y));
        var matchingRate = animator.GetFloat(StateMachine.RunVelocity) * animator.Machine!.Unit / (Math.Abs(played.Speed) * size);
        return Math.Clamp(matchingRate, slowest, fastest);
    }

    private void AdvanceVariant(AnimationClip other, float seconds)
    {
        variantShare = Math.Clamp(variantShare + (IsVariantWanted ? 1 : -1) * seconds / VariantBlend, 0, 1);
        // A variant for lower speeds is synchronised with the first clip: both take the same time from start to end.
        var length = clip!.Clip.Length;
        if (State.SpeedVariant!.Slower) rate = float.Lerp(rate / length, RateOf(other) / other.Length, variantShare) * length;
        else variantPosition = variantShare == 0 ? 0 : (variantPosition + seconds * RateOf(other)) % other.Length;
    }

    /// <param name="behind">Age of the pose in seconds; 0 for the current pose. Used to interpolate between physics steps.</param>
    public void BlendInto(Pose pose, float share = 1, float behind = 0)
    {
        if (clip is null) return;
        var length = clip.Clip.Length;
        var moment = position - behind * rate;
        if (passes > 0 && clip.Clip.LoopFrom is { } loopFrom && moment < loopFrom) moment += length - loopFrom;
        moment = Math.Max(0, moment);
        pose.BlendClip(clip, (float)moment, share);
        if (variantShare > 0)
        {
            var variantMoment = State.SpeedVariant!.Slower ? moment / length * variant!.Clip.Length : variantPosition;
            pose.BlendClip(variant!, (float)variantMoment, share * variantShare);
        }
    }
}
