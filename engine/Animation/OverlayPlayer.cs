namespace Engine;

/// <summary>Plays a layer of overlays, several at once if need be. A bone follows the first overlay that moves it.</summary>
internal sealed class OverlayPlayer(OverlayLayer layer, Animator animator) : LayerPlayer(animator)
{
    private sealed class Playing(Overlay overlay, Playback playback)
    {
        public readonly Overlay Overlay = overlay;
        public readonly Playback Playback = playback;
        public bool Wanted;
        public float Share;
    }

    private readonly Playing[] all = [.. layer.Overlays.Select(overlay => new Playing(overlay, new Playback(animator)))];

    public override void Advance(double seconds)
    {
        foreach (var one in all)
        {
            if (!one.Wanted && one.Share == 0) continue;
            one.Playback.Advance(seconds, tellsEvents: one.Wanted);
            var step = layer.Blend > 0 ? (float)seconds / layer.Blend : 1;
            one.Share = Math.Clamp(one.Share + (one.Wanted ? step : -step), 0, 1);
        }
    }

    public override void Fire(string trigger)
    {
        foreach (var one in all)
            if (one.Overlay.On == trigger && Fits(one.Overlay)) Begin(one);
    }

    public override void Follow()
    {
        foreach (var one in all)
        {
            var wanted = Fits(one.Overlay) && (one.Overlay.On is null || one.Wanted && !one.Playback.HasRunThrough);
            if (wanted && !one.Wanted) Begin(one);
            one.Wanted = wanted;
        }
    }

    private bool Fits(Overlay overlay) =>
        (overlay.From is null || overlay.From.Contains(Animator.CurrentState.Name)) && Holds(overlay.If);

    private static void Begin(Playing one)
    {
        one.Wanted = true;
        // An overlay without a trigger that is still fading out goes on from where it is.
        if (one.Share == 0 || one.Overlay.On is not null) one.Playback.Begin(one.Overlay.State, 0);
    }

    public override void LayOver(Pose pose, float behind)
    {
        for (var i = all.Length - 1; i >= 0; i--)
        {
            if (all[i].Share == 0) continue;
            all[i].Playback.LayOver(pose, all[i].Share, behind);
            if (all[i].Overlay.Aim is { } aim) Point(pose, aim, all[i].Share);
        }
    }

    private void Point(Pose pose, Aim aim, float share)
    {
        var above = MathF.Atan2(Animator.GetFloat(StateMachine.ArmY), Animator.GetFloat(StateMachine.ArmX)) * Angles.ToDegrees;
        // For a target behind the back, the nearer limit applies.
        var middle = (aim.Lowest + aim.Highest) / 2;
        above = Math.Clamp(middle + Angles.Delta(middle, above), aim.Lowest, aim.Highest);
        foreach (var (bone, degrees) in aim.Bones)
            if (Animator.Bindings.NumberOf(bone) is >= 0 and var place) pose.Turn(place, above * degrees * share);
    }
}
