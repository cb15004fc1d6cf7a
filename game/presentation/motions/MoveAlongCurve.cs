namespace FumbleStar;

/// <summary>Moves its object along a curve once. Its picture faces the camera, with the top in the direction of movement.</summary>
public sealed class MoveAlongCurve : Component
{
    public Camera camera = null!;
    public BezierCurve curve = null!;
    public float duration = 2; // seconds
    public float progress;     // 0 to 1

    protected override void OnStart() => progress = 0;

    protected override void OnFrame()
    {
        progress = duration > 0 ? MathF.Min(progress + Clock.Delta / duration, 1) : 1;
        Transform.LocalPosition = curve.GetPoint(progress);
        Transform.Rotation = Angles.LookRotation(-camera.Transform.Forward, curve.GetDirection(progress));
    }
}
