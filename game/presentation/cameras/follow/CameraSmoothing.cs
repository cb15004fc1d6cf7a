namespace FumbleStar;

/// <summary>
/// Moves the lens, a child object that carries the camera, smoothly in every frame. The follow camera itself moves in physics steps, and
/// can change its direction abruptly.
/// </summary>
internal sealed class CameraSmoothing(CameraFollow camera)
{
    private readonly record struct Pose(Vector3 Place, Vector3 Angles, Vector3 View);

    private Pose previousPose;
    private SmoothedVector place, angles, view;

    /// <summary>Velocity of the lens, in units per match second.</summary>
    public Vector3 Speed => place.Speed;

    private Pose CurrentPose
    {
        get
        {
            var turn = camera.Transform.EulerAngles;
            var signedAngles = new Vector3(Angles.Delta(0, turn.X), Angles.Delta(0, turn.Y), Angles.Delta(0, turn.Z));
            return new Pose(camera.Transform.Position, signedAngles, new Vector3(camera.FieldOfView));
        }
    }

    public void BeginStep() => previousPose = CurrentPose;

    /// <summary>Jumps to the camera's current pose, without smoothing.</summary>
    public void Cut()
    {
        previousPose = CurrentPose;
        place.Jump(previousPose.Place);
        angles.Jump(previousPose.Angles);
        view.Jump(previousPose.View);
        Show();
    }

    /// <summary>Moves the lens smoothly towards the follow camera's pose. To be called once in each frame.</summary>
    /// <param name="stepShare">Position of the frame between the last physics step and the next, 0 to 1.</param>
    public void Follow(float seconds, float stepShare)
    {
        var now = CurrentPose;
        place.Follow(Vector3.Lerp(previousPose.Place, now.Place, stepShare), camera.steadiness, seconds);
        angles.Follow(Vector3.Lerp(previousPose.Angles, now.Angles, stepShare), camera.steadiness, seconds);
        view.Follow(Vector3.Lerp(previousPose.View, now.View, stepShare), camera.steadiness, seconds);
        Show();
    }

    private void Show()
    {
        (camera.lens.Position, camera.lens.EulerAngles) = (place.Value, angles.Value);
        camera.cam.FieldOfView = view.Value.X;
    }
}
