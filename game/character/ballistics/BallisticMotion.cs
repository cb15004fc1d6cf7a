namespace Orvane.Physics;

/// <summary>Flies by itself, without a body, and points where it flies. It ends when it has fallen out of the picture.</summary>
public sealed class BallisticMotion : Component
{
    private const float LowestHeight = -5;

    private Vector3 lastPos;
    private Vector3 impulse;
    private float gravity;

    /// <param name="pos">Where it begins, at rest.</param>
    /// <param name="gravity">How strongly it falls.</param>
    public void Initialize(Vector3 pos, float gravity)
    {
        Transform.Position = lastPos = pos;
        this.gravity = gravity;
    }

    /// <summary>A push that counts in the next physics step.</summary>
    public void AddImpulse(Vector3 impulse) => this.impulse += impulse;

    protected override void OnPhysicsStep()
    {
        var step = Clock.PhysicsStep;
        var position = Transform.Position;
        var next = position + (position - lastPos) + impulse * step - Vector3.UnitY * (gravity * step * step);
        lastPos = position;
        impulse = Vector3.Zero;
        Transform.Position = next;
        var way = next - position;
        if (way != Vector3.Zero) Transform.Rotation = Angles.InPlane(MathF.Atan2(way.Y, way.X) * Angles.ToDegrees);
        if (next.Y < LowestHeight) Object.Destroy();
    }
}
