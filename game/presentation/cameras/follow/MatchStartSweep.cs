namespace FumbleStar;

/// <summary>Shows the stadium before the first kick-off: the follow camera waits where it stands, then sweeps to its target.</summary>
internal sealed class MatchStartSweep(CameraFollow camera)
{
    private float time, left, right;
    private Vector3 from;

    public bool Armed { get; private set; } = true;

    /// <summary>The match begins anew.</summary>
    public void Arm() => (Armed, time) = (true, 0);

    /// <summary>How far the sweep may go, so that nobody sees beyond the ends of the stadium.</summary>
    public void SetLimits(float left, float right) => (this.left, this.right) = (left, right);

    /// <summary>True while it moves the camera.</summary>
    public bool Step(float seconds)
    {
        time += seconds;
        if (!Armed) return false;
        var wanted = camera.useMatchStartMotion && LevelController.instance is { } match && camera.matchStartMotionGameTypes.Contains(match.GameType);
        if (wanted && time < camera.matchStartHoldTime)
        {
            // The ends of the stadium must be known first.
            if (!camera.foundStartingScreenLimits) camera.matchStartHoldTime += seconds;
            from = camera.Transform.Position;
            return true;
        }
        if (wanted && time < camera.matchStartHoldTime + camera.matchStartMotionTime)
        {
            var to = camera.targetPosition with { X = Math.Clamp(camera.targetPosition.X, left, right) };
            camera.Transform.Position = Vector3.Lerp(from, to, Maths.Progress(time - camera.matchStartHoldTime, camera.matchStartMotionTime));
            return true;
        }
        Armed = false;
        left = right = 0; // another match in the same scene begins in the middle
        return false;
    }
}
