namespace FumbleStar;

/// <summary>Slowly rotates an object about the middle of its visible parts, to show it from every side. The game doesn't use it.</summary>
public sealed class RotateMe : Component
{
    private const float YawSpeed = 10, RollSpeed = 15; // degrees a second about the vertical axis, and about the line of sight

    private Vector3 center_to_ratate;

    protected override void OnStart()
    {
        var positions = GetComponentsInChildren<Renderer>().Select(static part => part.Transform.Position);
        var seen = positions.DefaultIfEmpty(Transform.Position).ToArray();
        center_to_ratate = seen.Aggregate(Vector3.Add) / seen.Length;
    }

    protected override void OnFrame()
    {
        Turn(Vector3.UnitY, YawSpeed);
        Turn(Vector3.UnitZ, RollSpeed);
    }

    private void Turn(Vector3 axis, float speed)
    {
        var turn = Quaternion.CreateFromAxisAngle(axis, speed * Clock.Delta * Angles.ToRadians);
        Transform.Position = center_to_ratate + Vector3.Transform(Transform.Position - center_to_ratate, turn);
        Transform.Rotation = turn * Transform.Rotation;
    }
}
