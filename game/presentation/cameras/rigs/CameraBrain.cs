namespace FumbleStar;

/// <summary>Drives a camera by the virtual cameras of a rig: shows what the one with the highest priority sees, and glides to another.</summary>
public sealed class CameraBrain : Component
{
    public Camera cam = null!;
    public Transform lens = null!;   // what it moves: the camera or something that carries it
    public Transform rig = null!;    // below it are the virtual cameras
    public float blendTime;          // seconds from one to the next; 0 cuts
    public CameraFollow? opening;    // moves the lens before the first kick-off

    private List<VirtualCamera> cameras = [];
    private VirtualCamera? live;
    private Glide place, angles, view; // from the live one to what is shown: they close softly after a change

    protected override void OnEnable() => Forget();

    private void Forget()
    {
        live = null;
        (place, angles, view) = (default, default, default);
    }

    /// <summary>Is where it would have glided to.</summary>
    public void Cut()
    {
        foreach (var camera in cameras) camera.Cut();
        Forget();
        live = Best();
    }

    protected override void OnStart() => cameras = rig.Object.GetComponentsInChildren<VirtualCamera>(includeInactive: true);

    protected override void OnLateFrame()
    {
        if (opening is { Sweeping: true })
        {
            Forget();
            return;
        }
        if (Best() is not { } best) return;
        if (best != live) ChangeTo(best);
        place.Follow(default, blendTime, Clock.Delta);
        angles.Follow(default, blendTime, Clock.Delta);
        view.Follow(default, blendTime, Clock.Delta);
        lens.Position = best.Transform.Position + place.Value;
        lens.EulerAngles = best.AnglesFrom(lens.Position) + angles.Value;
        cam.FieldOfView = best.fieldOfView + view.Value.X;
    }

    /// <summary>The first one is shown at once, unless somebody else has opened the match.</summary>
    private void ChangeTo(VirtualCamera best)
    {
        var before = live?.Transform ?? (opening is null ? best.Transform : lens);
        var viewBefore = live?.fieldOfView ?? (opening is null ? best.fieldOfView : cam.FieldOfView);
        var (now, then) = (best.AnglesFrom(before.Position), before.EulerAngles);
        var faster = (live?.Speed ?? default) - best.Speed;
        place.Shift(before.Position - best.Transform.Position - faster * Clock.Delta, faster); // they have gone on by this frame already
        angles.Shift(new Vector3(Angles.Delta(now.X, then.X), Angles.Delta(now.Y, then.Y), Angles.Delta(now.Z, then.Z)));
        view.Shift(new Vector3(viewBefore - best.fieldOfView));
        live = best;
    }

    /// <summary>Moves them all, and gives the one to be shown; among equals the one that is shown already.</summary>
    private VirtualCamera? Best()
    {
        VirtualCamera? best = null;
        foreach (var camera in cameras)
        {
            if (!camera.ActiveAndEnabled) continue;
            camera.Move(Clock.Delta, cam.Aspect);
            if (best is null || camera.priority > best.priority || camera.priority == best.priority && camera == live) best = camera;
        }
        return best;
    }
}
