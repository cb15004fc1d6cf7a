namespace Engine;

/// <summary>
/// Plays a layer of overlays, several at once if needed. If several move the same bone, the first one in the layer's list counts.
/// </summary>
internal sealed class OverlayPlayer(OverlayLayer layer, Animator animator) : LayerPlayer(animator)
{
    private sealed class OverlayState(Overlay overlay, Playback playback)
    {
        public readonly Overlay Overlay = overlay;
        public readonly Playback Playback = playback;
        public bool IsWanted;
        public float Share;
    }

    private readonly OverlayState[] overlays = [.. layer.Overlays.Select(overlay => new OverlayState(overlay, new Playback(animator)))];

    public override void Advance(double seconds)
    {
        foreach (var state in overlays)
        {
            if (!state.IsWanted && state.Share == 0) continue;
            state.Playback.Advance(seconds, queuesEvents: state.IsWanted);
            var step = layer.Blend > 0 ? (float)seconds / layer.Blend : 1;
            state.Share = Math.Clamp(state.Share + (state.IsWanted ? step : -step), 0, 1);
        }
    }

    public override void Fire(string trigger)
    {
        foreach (var state in overlays)
            if (state.Overlay.On == trigger && CanPlay(state.Overlay)) Begin(state);
    }

    public override void ApplyConditions()
    {
        foreach (var state in overlays)
        {
            var wanted = CanPlay(state.Overlay) && (state.Overlay.On is null || state.IsWanted && !state.Playback.HasRunThrough);
            if (wanted && !state.IsWanted) Begin(state);
            state.IsWanted = wanted;
        }
    }

    private bool CanPlay(Overlay overlay) =>
        (overlay.From is null || overlay.From.Contains(Animator.CurrentState.Name)) && Holds(overlay.If);

    private void Begin(OverlayState state)
    {
        state.IsWanted = true;
        // A triggered overlay starts from its beginning. Any other one continues from its current position if it is still fading out.
        if (state.Share == 0 || state.Overlay.On is not null) state.Playback.Begin(state.Overlay.State, 0);
        if (layer.Blend == 0) state.Share = 1; // otherwise, the first frame would not show the overlay
    }

    public override void BlendInto(Pose pose, float behind)
    {
        for (var i = overlays.Length - 1; i >= 0; i--)
        {
            if (overlays[i].Share == 0) continue;
            overlays[i].Playback.BlendInto(pose, overlays[i].Share, behind);
            if (overlays[i].Overlay.Aim is { } aim) AimBones(pose, aim, overlays[i].Share);
        }
    }

    private void AimBones(Pose pose, Aim aim, float share)
    {
        var above = MathF.Atan2(Animator.GetFloat(StateMachine.ArmY), Animator.GetFloat(StateMachine.ArmX)) * Angles.ToDegrees;
        // Limits the angle to the allowed range. For a target behind the figure, the limit that is nearer to the target applies.
        var middle = (aim.Lowest + aim.Highest) / 2;
        above = Math.Clamp(middle + Angles.Delta(middle, above), aim.Lowest, aim.Highest);
        foreach (var (bone, degrees) in aim.Bones)
            if (Animator.Bindings.NumberOf(bone) is >= 0 and var place) pose.Rotate(place, above * degrees * share);
    }
}
