namespace FumbleStar;

/// <summary>Goes along a curve once, its picture towards the camera and its head forward.</summary>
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
        Transform.Rotation = Angles.Looking(-camera.Transform.Forward, curve.GetDirection(progress));
    }
}
