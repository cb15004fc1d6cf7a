namespace FumbleStar;

/// <summary>
/// Camera sweep over the field before the first kick-off. While the stadium's name is shown, the camera waits on the opposite half of the
/// field. Then it moves to its target.
/// </summary>
internal sealed class MatchStartSweep(CameraFollow camera)
{
    private float time, left, right;
    private Vector3 from;

    public bool Armed { get; private set; } = true;

    public bool IsWanted =>
        Armed && camera.useMatchStartMotion && Match is { } match && camera.matchStartMotionGameTypes.Contains(match.GameType);

    private static LevelController? Match => LevelController.instance;

    /// <summary>Prepares the sweep for a new match.</summary>
    public void Arm() => (Armed, time) = (true, 0);

    public void End() => Armed = false;

    /// <summary>Sets the X range in which the camera doesn't see beyond the ends of the stadium.</summary>
    public void SetLimits(float left, float right) => (this.left, this.right) = (left, right);

    /// <summary>Moves the camera by a step. Returns false if there is no sweep, or it is over.</summary>
    public bool Step(float seconds)
    {
        Armed = IsWanted;
        if (!Armed) return false;
        var to = camera.targetPosition with { X = Math.Clamp(camera.targetPosition.X, left, right) };
        if (time < camera.matchStartHoldTime || !camera.foundStartingScreenLimits || Match is { finishedLevelStartAnimation: false })
        {
            time = Math.Min(time + seconds, camera.matchStartHoldTime);
            camera.CutTo(from = to with { X = -to.X });
            return true;
        }
        time += seconds;
        var progress = Maths.Progress(time - camera.matchStartHoldTime, camera.matchStartMotionTime);
        camera.Transform.Position = Vector3.Lerp(from, to, Maths.Smooth(progress));
        Armed = progress < 1;
        return true;
    }
}
