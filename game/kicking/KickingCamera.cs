namespace FumbleStar;

/// <summary>
/// Films a kicking game. All that there is to hit stands in one picture, so nobody needs another view: the camera only looks after the
/// ball, and closer as that comes near to something.
/// </summary>
internal sealed class KickingCamera : Component
{
    private const float UsualAspect = 16 / 9f;

    /// <summary>How much the camera still takes in, as a share, when the ball is at what it may hit; and how far apart both are for all of it.</summary>
    private const float Closest = 0.8f, WholeWay = 6;

    private MiniGameController game = null!;
    private Transform goal = null!; // stands where the ball may hit something next
    private CameraController gaze = null!;

    private static LevelController Match => LevelController.instance!;

    /// <summary>Takes the match's camera over.</summary>
    public static void Take(CameraFollow camera, MiniGameController game)
    {
        camera.active = false;
        new SceneObject("Middle", game.Transform).At(0, HomeView.Position.Y + HomeView.Position.Z * MathF.Tan(HomeView.Tilt * Angles.ToRadians))
            .AddComponent<KickingCamera>(view => view.Build(camera.cam, game));
    }

    private void Build(Camera camera, MiniGameController game)
    {
        this.game = game;
        goal = new SceneObject("Goal", game.Transform).Transform;
        // Narrow screens take in more above and below.
        var height = MathF.Tan(HomeView.FieldOfView / 2 * Angles.ToRadians) * MathF.Max(1, UsualAspect / camera.Aspect);
        var whole = camera.FieldOfView = 2 * MathF.Atan(height) * Angles.ToDegrees;
        gaze = Object.AddComponent<CameraController>(gaze =>
        {
            (gaze.cam, gaze.camTarget) = (camera, Transform);
            (gaze.minFOV, gaze.maxFOV, gaze.minDistFOV, gaze.maxDistFOV) = (whole * Closest, whole, 1, WholeWay);
            (gaze.lerpSpeedFOV, gaze.lerpSpeedRotation, gaze.rotationThreshold) = (0.04f, 0.04f, 0.6f);
        });
    }

    protected override void OnFrame()
    {
        if (Match.ball is not { } ball) return;
        goal.Position = game.NextHit ?? new Vector3(-2 * game.ballPlace, MatchField.GroundHeight, 0); // then it looks straight on
        if (gaze.targetsArray is not [var seen, _] || seen != ball.rb.Transform) gaze.targetsArray = [ball.rb.Transform, goal];
    }
}
