namespace FumbleStar;

/// <summary>Turns the follow camera a little towards the action: an aimed throw, a runner or a loose ball.</summary>
internal sealed class ActionLean(CameraFollow camera)
{
    private float targetLean, smooth;

    public float Step(float share)
    {
        targetLean = camera.useDynamicRotation && LevelController.instance?.ball is { } ball ? ComputeLean(ball) : 0;
        return smooth += (targetLean - smooth) * share;
    }

    private float ComputeLean(Ball ball)
    {
        if (ball.Owner is not { } carrier)
            return camera.rotateOnBallDist ? LeanFor(ball.rb.Position.X - camera.Transform.Position.X, camera.maxBallDistForRotation) : DecreaseLean();
        if (camera.rotateOnThrowCharge && carrier.chargingLongThrow)
            return LeanFor(Math.Min(camera.maxThrowChargeRotation, carrier.chargingTimer) * (carrier.isPlayer1 ? 1 : -1), camera.maxThrowChargeRotation);
        return camera.rotateOnBallOwnerVelocity ? LeanFor(carrier.anchorRigidbody.Velocity.X, camera.maxBallOwnerVelocityForRotation) : DecreaseLean();
    }

    private float LeanFor(float cause, float strength) => camera.maxDynamicYRotation == 0 ? 0 : cause * strength / camera.maxDynamicYRotation;

    private float DecreaseLean() => Math.Max(0, targetLean - camera.yRotationOffsetReturnRate * camera.Clock.StepScale);
}
