namespace FumbleStar;

/// <summary>Turns the follow camera a little towards the action: an aimed throw, a runner or a loose ball.</summary>
internal sealed class ActionPan(CameraFollow camera)
{
    private float targetAngle, angle;

    /// <param name="share">Fraction of the remaining turn to make in this step.</param>
    public float Step(float share, float seconds)
    {
        targetAngle = camera.useDynamicRotation && LevelController.instance?.ball is { } ball ? ComputeAngle(ball, seconds) : 0;
        return angle += (targetAngle - angle) * share;
    }

    private float ComputeAngle(Ball ball, float seconds)
    {
        if (ball.Owner is not { } carrier)
        {
            if (!camera.rotateOnBallDist) return DecreaseAngle(seconds);
            return AngleFor(ball.rb.Position.X - camera.Transform.Position.X, camera.maxBallDistForRotation);
        }
        if (camera.rotateOnThrowCharge && carrier.chargingLongThrow)
        {
            var charge = Math.Min(camera.maxThrowChargeRotation, carrier.chargingTimer);
            return AngleFor(charge * (carrier.isPlayer1 ? 1 : -1), camera.maxThrowChargeRotation);
        }
        if (!camera.rotateOnBallOwnerVelocity) return DecreaseAngle(seconds);
        return AngleFor(carrier.anchorRigidbody.Velocity.X, camera.maxBallOwnerVelocityForRotation);
    }

    private float AngleFor(float cause, float strength) =>
        camera.maxDynamicYRotation == 0 ? 0 : cause * strength / camera.maxDynamicYRotation;

    private float DecreaseAngle(float seconds) =>
        Math.Max(0, targetAngle - camera.yRotationOffsetReturnRate * Clock.DefaultPhysicsRate * seconds);
}
