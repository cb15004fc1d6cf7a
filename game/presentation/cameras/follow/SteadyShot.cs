namespace FumbleStar;

/// <summary>
/// Carries the lens. The follow camera decides in steps, and may change its mind from one to the next; the picture moves in every
/// frame, and with weight.
/// </summary>
internal sealed class SteadyShot(CameraFollow camera)
{
    private readonly record struct Pose(Vector3 Place, Vector3 Angles, Vector3 View);

    private Pose before;
    private Glide place, angles, view;

    private Pose Now
    {
        get
        {
            var turn = camera.Transform.EulerAngles;
            var level = new Vector3(Angles.Delta(0, turn.X), Angles.Delta(0, turn.Y), Angles.Delta(0, turn.Z));
            return new Pose(camera.Transform.Position, level, new Vector3(camera.FieldOfView));
        }
    }

    public void BeginStep() => before = Now;

    /// <summary>Shows at once where the camera is by now.</summary>
    public void Cut()
    {
        before = Now;
        place.Jump(before.Place);
        angles.Jump(before.Angles);
        view.Jump(before.View);
        Show();
    }

    /// <summary>Goes on by a frame.</summary>
    public void Follow(Clock clock)
    {
        var (now, share) = (Now, clock.StepShare);
        place.Follow(Vector3.Lerp(before.Place, now.Place, share), camera.steadiness, clock.Delta);
        angles.Follow(Vector3.Lerp(before.Angles, now.Angles, share), camera.steadiness, clock.Delta);
        view.Follow(Vector3.Lerp(before.View, now.View, share), camera.steadiness, clock.Delta);
        Show();
    }

    private void Show()
    {
        (camera.lens.Position, camera.lens.EulerAngles) = (place.Value, angles.Value);
        camera.cam.FieldOfView = view.Value.X;
    }
}
