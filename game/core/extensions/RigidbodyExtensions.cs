namespace Orvane.Extensions;

public static class RigidbodyExtensions
{
    /// <summary>Launches a body so that it lands on the target. Returns false if it can't reach the target at that speed.</summary>
    /// <param name="body">A resting body of mass 1.</param>
    /// <param name="target">A point in the plane of play.</param>
    /// <param name="force">Launch speed.</param>
    /// <param name="arch">0 for the flattest trajectory, 1 for the highest.</param>
    public static bool SetTrajectory(this RigidBody body, Vector2 target, float force, float arch)
    {
        var offset = target - body.Position.AsVector2();
        var gravity = body.World.Physics.Gravity.Y;
        var b = force * force + offset.Y * gravity;
        var discriminant = b * b - offset.LengthSquared() * gravity * gravity;
        if (discriminant < 0) return false;
        var shortest = FlightTime(-1);
        var time = shortest + (FlightTime(1) - shortest) * Math.Clamp(arch, 0, 1);
        if (!(time > 0)) return false;
        body.AddForce(new Vector3(offset.X / time, offset.Y / time - gravity * time / 2, 0), ForceMode.Impulse);
        return true;

        float FlightTime(int sign) => MathF.Sqrt(2 * (b + sign * MathF.Sqrt(discriminant))) / MathF.Abs(gravity);
    }
}
