namespace Orvane.Physics;

/// <summary>
/// Moves an object by gravity, without a rigid body, and turns it in the direction of flight. Destroys it below <see cref="LowestHeight"/>.
/// </summary>
public sealed class BallisticMotion : Component
{
    private const float LowestHeight = -5;

    private Vector3 lastPos;
    private Vector3 impulse;
    private float gravity;

    /// <param name="pos">Start position; the object is at rest.</param>
    /// <param name="gravity">Downward acceleration.</param>
    public void Initialize(Vector3 pos, float gravity)
    {
        Transform.Position = lastPos = pos;
        this.gravity = gravity;
    }

    /// <summary>Adds an impulse that takes effect in the next physics step.</summary>
    public void AddImpulse(Vector3 impulse) => this.impulse += impulse;

    protected override void OnPhysicsStep()
    {
        var step = Clock.PhysicsStep;
        var position = Transform.Position;
        var next = position + (position - lastPos) + impulse * step - Vector3.UnitY * (gravity * step * step);
        lastPos = position;
        impulse = Vector3.Zero;
        Transform.Position = next;
        var movement = next - position;
        if (movement != Vector3.Zero) Transform.Rotation = Angles.AroundZ(MathF.Atan2(movement.Y, movement.X) * Angles.ToDegrees);
        if (next.Y < LowestHeight) Object.Destroy();
    }
}
