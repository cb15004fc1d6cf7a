namespace Engine;

/// <summary>Plays a layer of overlays. Several can play at once. A bone follows the first of them that moves it.</summary>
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
        foreach (var one in overlays)
        {
            if (!one.IsWanted && one.Share == 0) continue;
            one.Playback.Advance(seconds, tellsEvents: one.IsWanted);
            var step = layer.Blend > 0 ? (float)seconds / layer.Blend : 1;
            one.Share = Math.Clamp(one.Share + (one.IsWanted ? step : -step), 0, 1);
        }
    }

    public override void Fire(string trigger)
    {
        foreach (var one in overlays)
            if (one.Overlay.On == trigger && CanPlay(one.Overlay)) Begin(one);
    }

    public override void ApplyConditions()
    {
        foreach (var one in overlays)
        {
            var wanted = CanPlay(one.Overlay) && (one.Overlay.On is null || one.IsWanted && !one.Playback.HasRunThrough);
            if (wanted && !one.IsWanted) Begin(one);
            one.IsWanted = wanted;
        }
    }

    private bool CanPlay(Overlay overlay) =>
        (overlay.From is null || overlay.From.Contains(Animator.CurrentState.Name)) && Holds(overlay.If);

    private static void Begin(OverlayState one)
    {
        one.IsWanted = true;
        // An overlay without a trigger that is still fading out continues from its current position.
        if (one.Share == 0 || one.Overlay.On is not null) one.Playback.Begin(one.Overlay.State, 0);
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
        // For a target behind the figure, the nearer limit applies.
        var middle = (aim.Lowest + aim.Highest) / 2;
        above = Math.Clamp(middle + Angles.Delta(middle, above), aim.Lowest, aim.Highest);
        foreach (var (bone, degrees) in aim.Bones)
            if (Animator.Bindings.NumberOf(bone) is >= 0 and var place) pose.Rotate(place, above * degrees * share);
    }
}
