namespace FumbleStar;

/// <summary>
/// Moves a camera to the virtual camera with the highest priority in a rig. Blends between the two when another virtual camera takes over.
/// </summary>
public sealed class CameraBlender : Component
{
    public Camera cam = null!;
    public Transform lens = null!;   // object to move: the camera or a parent of it
    public Transform rig = null!;    // parent of the virtual cameras
    public float blendTime;          // seconds to blend from one camera to the next; 0 cuts
    public CameraFollow? opening;    // moves the camera before the first kick-off

    private List<VirtualCamera> cameras = [];
    private VirtualCamera? live;

    /// <summary>
    /// Differences between the camera and the current virtual camera. They shrink to 0 after a change of virtual cameras.
    /// </summary>
    private SmoothedVector positionOffset, angleOffset, fieldOfViewOffset;

    protected override void OnEnable() => ClearBlend();

    private void ClearBlend()
    {
        live = null;
        (positionOffset, angleOffset, fieldOfViewOffset) = (default, default, default);
    }

    /// <summary>Cuts to the camera with the highest priority, without a blend.</summary>
    public void Cut()
    {
        foreach (var camera in cameras) camera.Cut();
        ClearBlend();
        live = MoveAndPickBest();
    }

    protected override void OnStart() => cameras = rig.Object.GetComponentsInChildren<VirtualCamera>(includeInactive: true);

    protected override void OnLateFrame()
    {
        if (opening is { Sweeping: true })
        {
            ClearBlend();
            return;
        }
        var seconds = Clock.DeltaAtNormalSpeed;
        if (MoveAndPickBest() is not { } best) return;
        if (best != live) BlendTo(best);
        positionOffset.Follow(default, blendTime, seconds);
        angleOffset.Follow(default, blendTime, seconds);
        fieldOfViewOffset.Follow(default, blendTime, seconds);
        lens.Position = best.Transform.Position + positionOffset.Value;
        lens.EulerAngles = best.AnglesFrom(lens.Position) + angleOffset.Value;
        cam.FieldOfView = best.fieldOfView + fieldOfViewOffset.Value.X;
    }

    /// <summary>
    /// Starts a blend to another virtual camera. Cuts to the first virtual camera, except after <see cref="opening"/> has moved the camera.
    /// </summary>
    private void BlendTo(VirtualCamera best)
    {
        if (best.lookAt.OrNull() is not null)
        {
            // The camera may still be turning away from its last target, such as an earlier scorer at the other end of the field.
            best.Cut();
            best.Move(Clock.DeltaAtNormalSpeed, cam.Aspect);
        }
        var before = live?.Transform ?? (opening is null ? best.Transform : lens);
        var viewBefore = live?.fieldOfView ?? (opening is null ? best.fieldOfView : cam.FieldOfView);
        var place = before.Position + positionOffset.Value; // differs from the current virtual camera if an earlier blend isn't over
        var (newAngles, oldAngles) = (best.AnglesFrom(place), live?.AnglesFrom(place) ?? before.EulerAngles);
        var speedDifference = (live?.Speed ?? opening?.Speed ?? default) - best.Speed;
        // OnLateFrame then calls Follow, which already advances the offset by this frame. So the offset starts one frame earlier.
        positionOffset.Shift(before.Position - best.Transform.Position - speedDifference * Clock.DeltaAtNormalSpeed, speedDifference);
        angleOffset.Shift(new Vector3(
            Angles.Delta(newAngles.X, oldAngles.X), Angles.Delta(newAngles.Y, oldAngles.Y), Angles.Delta(newAngles.Z, oldAngles.Z)));
        fieldOfViewOffset.Shift(new Vector3(viewBefore - best.fieldOfView));
        live = best;
    }

    /// <summary>
    /// Moves all virtual cameras and returns the one with the highest priority. If several have it, the current one stays.
    /// </summary>
    private VirtualCamera? MoveAndPickBest()
    {
        VirtualCamera? best = null;
        foreach (var camera in cameras)
        {
            if (!camera.ActiveAndEnabled) continue;
            camera.Move(Clock.DeltaAtNormalSpeed, cam.Aspect);
            if (best is null || camera.priority > best.priority || camera.priority == best.priority && camera == live) best = camera;
        }
        return best;
    }
}
