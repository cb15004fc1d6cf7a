namespace FumbleStar;

/// <summary>Moves a camera to the virtual camera with the highest priority in a rig, and blends when that changes.</summary>
public sealed class CameraBrain : Component
{
    public Camera cam = null!;
    public Transform lens = null!;   // object to move: the camera or a parent of it
    public Transform rig = null!;    // parent of the virtual cameras
    public float blendTime;          // seconds to blend from one camera to the next; 0 cuts
    public CameraFollow? opening;    // moves the lens before the first kick-off

    private List<VirtualCamera> cameras = [];
    private VirtualCamera? live;
    private Glide place, angles, view; // offsets from the live camera to the picture; they fade after a change

    protected override void OnEnable() => Forget();

    private void Forget()
    {
        live = null;
        (place, angles, view) = (default, default, default);
    }

    /// <summary>Cuts to the camera with the highest priority, without a blend.</summary>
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

    /// <summary>Starts a blend to another camera. Cuts to the first one, unless <see cref="opening"/> has shown the match before.</summary>
    private void ChangeTo(VirtualCamera best)
    {
        var before = live?.Transform ?? (opening is null ? best.Transform : lens);
        var viewBefore = live?.fieldOfView ?? (opening is null ? best.fieldOfView : cam.FieldOfView);
        var (now, then) = (best.AnglesFrom(before.Position), before.EulerAngles);
        var faster = (live?.Speed ?? default) - best.Speed;
        place.Shift(before.Position - best.Transform.Position - faster * Clock.Delta, faster); // both have already moved in this frame
        angles.Shift(new Vector3(Angles.Delta(now.X, then.X), Angles.Delta(now.Y, then.Y), Angles.Delta(now.Z, then.Z)));
        view.Shift(new Vector3(viewBefore - best.fieldOfView));
        live = best;
    }

    /// <summary>Moves all cameras and returns the one with the highest priority. The live one wins a tie.</summary>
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
