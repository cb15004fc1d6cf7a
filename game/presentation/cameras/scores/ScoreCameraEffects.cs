namespace FumbleStar;

/// <summary>
/// Camera motion after a score that shifts the whole view instead of moving the follow camera. Waits until the follow camera has reached
/// its target, then stops it until the motion is over.
/// </summary>
public sealed class ScoreCameraEffects : Component
{
    public List<CameraMotion> cameraMotions = [];
    public CameraFollow cameraFollow = null!;
    public CameraEffects cameraEffects = null!;
    public Transform? focusTarget;
    public int side = 1;                        // 1 shifts the view to the right, -1 to the left

    private readonly MotionTimer timer = new();
    private bool holdingForParallel;
    private Quaternion initialRotation, focusedRotation;

    public bool motionActive => timer.CurrentPart != MotionTimer.Part.None;

    public void CreateFocusTarget(Transform where) => FocusTarget.Mark(ref focusTarget, where);

    public void StartMotion()
    {
        if (cameraMotions.Count == 0) return;
        timer.Begin(World.CosmeticRandom.Pick(cameraMotions));
        initialRotation = cameraFollow.Transform.Rotation;
        holdingForParallel = !cameraFollow.parallelToTarget;
    }

    /// <summary>Ends the motion at once, because play goes on.</summary>
    public void EndMotion()
    {
        if (!motionActive) return;
        timer.End();
        cameraEffects.temporaryShift = default;
        cameraEffects.Apply(); // removes the shift before the camera cuts to play
        cameraFollow.active = true;
    }

    protected override void OnPhysicsStep()
    {
        if (!motionActive) return;
        if (holdingForParallel)
        {
            holdingForParallel = !cameraFollow.parallelToTarget;
            return;
        }
        cameraFollow.active = false;
        timer.Advance(Clock.Delta);
        if (timer.CurrentPart == MotionTimer.Part.In) Approach(timer.Motion);
        else if (timer.CurrentPart == MotionTimer.Part.Out) Return(timer.Motion);
        if (!timer.StartNextPart()) return;
        focusedRotation = cameraFollow.Transform.Rotation;
        cameraFollow.active = !motionActive;
    }

    private void Approach(CameraMotion motion)
    {
        Shift(motion, timer.Progress);
        if (motion.focusOnTarget) Turn(motion, initialRotation, LookAtTarget());
    }

    private void Return(CameraMotion motion)
    {
        Shift(motion, 1 - timer.Progress);
        if (!motion.focusOnTarget) return;
        if (motion.focusMode == CameraMotion.FocusMode.Instant) cameraFollow.Transform.Rotation = LookAtTarget();
        else Turn(motion, focusedRotation, initialRotation);
    }

    private void Shift(CameraMotion motion, float share) =>
        cameraEffects.temporaryShift = new Vector3(side * motion.xMovement, motion.yMovement, motion.zMovement) * share;

    private void Turn(CameraMotion motion, Quaternion from, Quaternion to) => cameraFollow.Transform.Rotation =
        motion.focusMode == CameraMotion.FocusMode.Instant ? to : Quaternion.Slerp(from, to, timer.Progress);

    private Quaternion LookAtTarget() =>
        focusTarget.OrNull() is { } target
            ? Angles.LookRotation(target.Position - cameraFollow.Transform.Position)
            : cameraFollow.Transform.Rotation;
}
