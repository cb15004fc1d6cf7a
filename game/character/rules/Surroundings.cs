namespace Orvane.Character;

/// <summary>Applies the bounds of the field, gravity, and the constant force of a state.</summary>
internal sealed class Surroundings(OVCharacterController character)
{
    private Vector3 lastPositionInBounds;

    private OVCharacterSettings Settings => character.settings;

    public void Step()
    {
        if (Settings.repositionIfOutOfBounds && character.IsAnimated && IsOutside(character.anchorRigidbody.Position))
            character.anchorRigidbody.Position = lastPositionInBounds;
        if (Settings.simulateGravity) ApplyGravity();
        var action = character.stateAction;
        if (action.constantForce != Vector3.Zero) character.anchorRigidbody.AddForce(action.constantForce, action.constantForceMode);
    }

    private void ApplyGravity()
    {
        if (character.IsAnimated)
            character.anchorRigidbody.AddForce(character.onGround ? Settings.gravityOnGround : Settings.gravityOffGround);
        else
            character.ragdollHelper.rigBody.AddForce(
                character.ragdollHelper.touchingGround ? Settings.ragdollGravityOnGround : Settings.ragdollGravityOffGround);
    }

    /// <summary>Called after all forces of a physics step.</summary>
    public void EndStep()
    {
        var body = character.anchorRigidbody;
        if (Settings.useVelocityThrottle) body.Velocity = Vector3.Clamp(body.Velocity, -Settings.velocityThrottle, Settings.velocityThrottle);
        if (!IsOutside(body.Position)) lastPositionInBounds = body.Position;
    }

    private bool IsOutside(Vector3 place) =>
        place.X <= Settings.xMovementBounds.X || place.X >= Settings.xMovementBounds.Y
        || place.Y <= Settings.yMovementBounds.X || place.Y >= Settings.yMovementBounds.Y;
}
