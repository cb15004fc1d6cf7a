namespace FumbleStar;

/// <summary>Opens a match with the sky over the stadium, then sinks to the view of the follow camera and switches itself off.</summary>
public sealed class OverviewCamera : Component
{
    // --- Settings from content/settings/cameras/overview.json ---

    public float lookUp;      // degrees by which the camera first looks above the follow camera's view
    public float height;      // initial height above the follow camera
    public float skyTime;     // seconds for which the camera shows the sky
    public float sinkTime;    // seconds to sink to the follow camera's view

    // --- Wired by the scene ---

    public Camera cam = null!;
    public CameraFollow cameraFollow = null!;

    private float time;

    /// <summary>Switches the follow camera off while the overview camera covers its picture.</summary>
    protected override void OnEnable() => cameraFollow.cam.Enabled = false;

    protected override void OnDisable()
    {
        if (cameraFollow.cam.OrNull() is { } other) other.Enabled = true;
    }

    protected override void OnLateFrame()
    {
        time += Clock.Delta;
        var remaining = 1 - Maths.Smooth(Maths.Progress(time - skyTime, sinkTime));
        var followCamera = cameraFollow.cam.Transform;
        cam.Transform.Position = followCamera.Position + new Vector3(0, remaining * height, 0);
        cam.Transform.Rotation = followCamera.Rotation * Angles.FromEuler(-remaining * lookUp, 0, 0);
        if (remaining <= 0) Object.SetActive(false);
    }
}
