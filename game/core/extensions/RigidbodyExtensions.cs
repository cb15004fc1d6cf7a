namespace Orvane.Extensions;

public static class RigidbodyExtensions
{
    /// <summary>Launches a body so that it falls onto the target; false when it cannot reach it at that speed.</summary>
    /// <param name="body">A body of mass 1 that rests.</param>
    /// <param name="target">A point of the plane of play.</param>
    /// <param name="force">The speed of the launch.</param>
    /// <param name="arch">0 the flattest way, 1 the highest.</param>
    public static bool SetTrajectory(this RigidBody body, Vector2 target, float force, float arch)
    {
        var way = target - new Vector2(body.Position.X, body.Position.Y);
        var gravity = body.World.Physics.Gravity.Y;
        var b = force * force + way.Y * gravity;
        var discriminant = b * b - way.LengthSquared() * gravity * gravity;
        if (discriminant < 0) return false;
        var shortest = FlightTime(-1);
        var time = shortest + (FlightTime(1) - shortest) * Math.Clamp(arch, 0, 1);
        if (!(time > 0)) return false;
        body.AddForce(new Vector3(way.X / time, way.Y / time - gravity * time / 2, 0), ForceMode.Impulse);
        return true;

        float FlightTime(int sign) => MathF.Sqrt(2 * (b + sign * MathF.Sqrt(discriminant))) / MathF.Abs(gravity);
    }
}
