namespace FumbleStar;

/// <summary>
/// Opens a match: it looks at the sky over the stadium and sinks, until it sees what the camera that films play sees. Then it is gone.
/// </summary>
public sealed class OverviewCamera : Component
{
    // --- How it is tuned: in content/settings/cameras/overview.json ---

    public float lookUp;      // degrees above the usual view
    public float height;      // how far above it
    public float skyTime;     // seconds for the sky
    public float sinkTime;    // seconds down to the field

    // --- Wired by the scene ---

    public Camera cam = null!;
    public CameraFollow cameraFollow = null!;

    private float time;

    /// <summary>Nobody needs to draw what it covers.</summary>
    protected override void OnEnable() => cameraFollow.cam.Enabled = false;

    protected override void OnDisable()
    {
        if (cameraFollow.cam.OrNull() is { } other) other.Enabled = true;
    }

    protected override void OnLateFrame()
    {
        time += Clock.Delta;
        var left = 1 - Maths.Smooth(Maths.Progress(time - skyTime, sinkTime));
        var usual = cameraFollow.cam.Transform;
        cam.Transform.Position = usual.Position + new Vector3(0, left * height, 0);
        cam.Transform.Rotation = usual.Rotation * Angles.FromEuler(-left * lookUp, 0, 0);
        if (left <= 0) Object.SetActive(false);
    }
}
