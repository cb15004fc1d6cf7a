namespace Orvane.Physics;

/// <summary>Predicts where an object in the air lands, step by step as the physics moves it, but without drag.</summary>
public static class LandingPositionCalculator
{
    /// <param name="groundYPosition">Height at which the object lands.</param>
    /// <param name="maxFrames">Greatest number of physics steps to predict, at the default physics rate.</param>
    /// <returns>Position after the first step that ends at or below the ground, or after the last step.</returns>
    public static Vector3 CalculateLandingPosition(Vector2 startPos, Vector3 velocity, float groundYPosition, int maxFrames)
    {
        var world = World.Current;
        var position = new Vector3(startPos, 0);
        velocity.Z = 0;
        for (var frame = 0; frame * world.Clock.StepScale < maxFrames && position.Y > groundYPosition; frame++)
            world.Physics.StepFlight(ref position, ref velocity, drag: 0, world.Clock.PhysicsStep);
        return position;
    }
}
