namespace FumbleStar;

/// <summary>
/// Follow camera for simple scenes, without stadium limits or scripted motions. Matches use <see cref="CameraFollow"/>.
/// A Vector2 holds a minimum and a maximum. Angles are in degrees, times in seconds.
/// </summary>
public sealed class CameraFollowController : Component
{
    private const float FieldOfViewLerp = 0.1f; // fraction of the remaining change of field of view in each physics step

    public Camera cam = null!;
    public Transform? followTarget;
    public CameraFollow.CameraMode mode;
    public bool throwing, running;                 // true while the ball carrier aims a throw or runs
    public Vector2 moveZoneX, moveZoneY, moveZoneZ; // limits of the camera's position
    public float lookAtDamping = 1;                // fraction of the remaining turn per second
    public float defaultFOV, returningLerpTime;
    public float throwingMaxFOV, throwingLerpTime;
    public float runningMaxFOV, runningLerpTime;
    public float minWideScreenRatio = 1.5f;        // nonWideScreenZMod applies below this ratio
    public float nonWideScreenZMod;                // added to the camera's Z on narrow screens
    public List<CameraModeSettings?> cameraSettings = [];

    private Transform? target;
    private Vector3 initialPosition, initialRotation;
    private FieldOfViewLerp throwZoom, runZoom, returnZoom;
    private float zModifier, targetFOV;

    protected override void OnEnable()
    {
        zModifier = cam.Aspect < minWideScreenRatio ? nonWideScreenZMod : 0;
        if (zModifier != 0) Transform.Position += new Vector3(0, 0, zModifier);
    }

    protected override void OnStart()
    {
        target = followTarget;
        (initialPosition, initialRotation) = (Transform.Position, Transform.EulerAngles);
        targetFOV = defaultFOV;
    }

    public void Reset() => (Transform.Position, Transform.EulerAngles) = (initialPosition, initialRotation);

    public void StartCamera() => StopZoom();

    /// <summary>Goes to the object named "CameraStartPosition" and waits there.</summary>
    public void ResetCamera()
    {
        mode = CameraFollow.CameraMode.Resetting;
        target = World.Find("CameraStartPosition")?.Transform ?? target;
    }

    public void CallZoomOnTarget(Transform closeTarget) => (target, mode) = (closeTarget, CameraFollow.CameraMode.ZoomIn);
    public void StopZoom() => (target, mode) = (followTarget, CameraFollow.CameraMode.Normal);

    protected override void OnPhysicsStep()
    {
        if (target.OrNull() is not { } followed) return;
        if (CameraModeSettings.Of(cameraSettings, mode) is { } settings) Follow(followed.Position, settings);
        UpdateFieldOfView(Clock.Delta);
        cam.FieldOfView += (targetFOV - cam.FieldOfView) * Clock.AdjustToPhysicsRate(FieldOfViewLerp);
    }

    private void Follow(Vector3 followed, CameraModeSettings settings)
    {
        var (place, wanted) = (Transform.Position, followed - settings.positionOffset);
        if (IsWithin(moveZoneX, wanted.X)) place.X = wanted.X;
        if (IsWithin(moveZoneY, wanted.Y)) place.Y = wanted.Y;
        if (IsWithin(moveZoneZ, wanted.Z + zModifier)) place.Z = wanted.Z;
        var look = settings.LookFrom(Transform, followed, default);
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, look, Math.Min(1, lookAtDamping * Clock.Delta));
        Transform.Position = Vector3.Lerp(Transform.Position, place, Clock.AdjustToPhysicsRate(settings.lerpSpeed));
    }

    private static bool IsWithin(Vector2 zone, float value) => zone.X < value && value < zone.Y;

    private void UpdateFieldOfView(float seconds)
    {
        if (runZoom.Set(running, cam.FieldOfView) | throwZoom.Set(throwing, cam.FieldOfView))
            returnZoom.Set(!running && !throwing, cam.FieldOfView);
        if (runZoom.On) targetFOV = runZoom.Advance(seconds, runningMaxFOV, runningLerpTime);
        if (throwZoom.On) targetFOV = throwZoom.Advance(seconds, throwingMaxFOV, throwingLerpTime);
        if (!returnZoom.On) return;
        targetFOV = returnZoom.Advance(seconds, defaultFOV, returningLerpTime);
        if (returnZoom.IsOver(returningLerpTime)) returnZoom.Set(false, cam.FieldOfView);
    }
}
