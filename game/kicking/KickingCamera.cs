namespace FumbleStar;

/// <summary>
/// Camera of a kicking game. It doesn't move, as all targets are in view. It turns towards the ball, and zooms in when the ball comes near
/// a target. After the last kick, it turns back to the kicker.
/// </summary>
internal sealed class KickingCamera : Component
{
    private const float UsualAspect = 16 / 9f;

    /// <summary>
    /// The field of view is full while ball and target are at least FullViewDistance apart. It shrinks to NearViewShare of that when the
    /// ball reaches the target.
    /// </summary>
    private const float NearViewShare = 0.8f, FullViewDistance = 6;

    /// <summary>Smoothing time in seconds for turning. Without it, the picture would jerk when the ball returns to the kicker.</summary>
    private const float TurningLag = 0.3f;

    private MiniGameController game = null!;
    private Transform target = null!; // point that the ball may hit next
    private CameraController cameraController = null!; // moves this object to the point that the camera should look at
    private SmoothedVector lookAt;

    private static LevelController Match => LevelController.instance!;

    /// <summary>Replaces the camera control of a normal match.</summary>
    public static void ReplaceCameraControl(CameraFollow camera, MiniGameController game)
    {
        camera.active = false;
        var height = DefaultView.Position.Y + DefaultView.Position.Z * MathF.Tan(DefaultView.Tilt * Angles.ToRadians);
        new SceneObject("Middle", game.Transform).At(0, height).AddComponent<KickingCamera>(view => view.Build(camera.cam, game));
    }

    private void Build(Camera camera, MiniGameController game)
    {
        this.game = game;
        target = new SceneObject("Goal", game.Transform).Transform;
        lookAt.Jump(Transform.Position);
        // Narrow screens get a larger vertical field of view, so that the same width is visible.
        var height = MathF.Tan(DefaultView.FieldOfView / 2 * Angles.ToRadians) * MathF.Max(1, UsualAspect / camera.Aspect);
        var whole = camera.FieldOfView = 2 * MathF.Atan(height) * Angles.ToDegrees;
        cameraController = Object.AddComponent<CameraController>(cameraController =>
        {
            (cameraController.cam, cameraController.camTarget) = (camera, Transform);
            (cameraController.minFOV, cameraController.maxFOV) = (whole * NearViewShare, whole);
            (cameraController.minDistFOV, cameraController.maxDistFOV) = (1, FullViewDistance);
            (cameraController.lerpSpeedFOV, cameraController.lerpSpeedRotation, cameraController.rotationThreshold) = (0.04f, 0.055f, 0.6f);
        });
    }

    protected override void OnFrame()
    {
        if (Match.ball is not { } ball) return;
        // If there is nothing to hit, this target makes the camera look at the middle of the field.
        target.Position = game.NextHit ?? new Vector3(-2 * game.ballPlace, MatchField.GroundHeight, 0);
        // After the last kick, the camera follows the kicker, to whom the coins of popped balloons fly.
        var isLastKickOver = game.BallsLeft == 0 && !ball.inKick;
        var followed = isLastKickOver && Match.Player1Characters is [var kicker, ..] ? kicker.Transform : ball.rb.Transform;
        if (cameraController.targetsArray is not [var seen, _] || seen != followed) cameraController.targetsArray = [followed, target];
    }

    protected override void OnLateFrame()
    {
        lookAt.Follow(Transform.Position, TurningLag, Clock.Delta);
        var view = cameraController.cam.Transform;
        view.Rotation = Angles.LookRotation(lookAt.Value - view.Position);
    }
}
