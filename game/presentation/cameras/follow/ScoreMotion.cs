namespace FumbleStar;

/// <summary>Moves the follow camera up to the scorer, and back to play. During this motion, the camera doesn't follow its target.</summary>
internal sealed class ScoreMotion(CameraFollow camera)
{
    private readonly MotionTimer timer = new();
    private Vector3 fromPosition;
    private Quaternion fromRotation;
    private (Vector3 Place, Quaternion Turn) play; // camera pose before the motion

    private Transform View => camera.Transform;

    public bool Active => timer.CurrentPart != MotionTimer.Part.None;

    public void Begin(CameraMotion motion)
    {
        timer.Begin(motion);
        camera.active = false;
        play = (fromPosition, fromRotation) = (View.Position, View.Rotation);
    }

    public void End()
    {
        if (!Active) return;
        timer.End();
        camera.active = true;
    }

    public void Step(float seconds)
    {
        timer.Advance(seconds);
        if (timer.CurrentPart == MotionTimer.Part.In && camera.focusTarget.OrNull() is { } scorer) Approach(scorer.Position);
        else if (timer.CurrentPart == MotionTimer.Part.Out) Return();
        if (!timer.StartNextPart()) return;
        (fromPosition, fromRotation) = (View.Position, View.Rotation);
        if (!Active) camera.active = true;
    }

    private void Approach(Vector3 scorer)
    {
        var motion = timer.Motion;
        var side = scorer.X > 0 ? -1 : 1; // direction of midfield, where the score panel needs room
        // Cancels the zoom of the chosen view, so that the scorer always fits into the room beside the score panel.
        var distanceScale =
            MathF.Tan(DefaultView.FieldOfView / 2 * Angles.ToRadians) / MathF.Tan(camera.FieldOfView / 2 * Angles.ToRadians);
        var place = new Vector3(
            scorer.X + side * motion.xOffset,
            DefaultView.Position.Y + motion.yMovement,
            (DefaultView.Position.Z + motion.zMovement) * distanceScale);
        View.Position = Vector3.Lerp(fromPosition, place, timer.Progress);
        var look = motion.focusOnTarget ? Angles.LookRotation(scorer - View.Position) : Angles.FromEuler(DefaultView.Tilt, 0, 0);
        View.Rotation = motion.focusMode == CameraMotion.FocusMode.Instant ? look : Quaternion.Slerp(fromRotation, look, timer.Progress);
    }

    private void Return()
    {
        var place = camera.target.OrNull() is { } followed && camera.Settings is { } settings
            ? camera.PlaceFor(followed.Position, settings)
            : play.Place;
        View.Position = Vector3.Lerp(fromPosition, place with { Y = play.Place.Y }, timer.Progress);
        View.Rotation = Quaternion.Slerp(fromRotation, play.Turn, timer.Progress);
    }
}
